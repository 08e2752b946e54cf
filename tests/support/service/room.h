#pragma once

#include <map>
#include <string>

#include "platform/platform.h"

// The stand-in reads and writes plain JSON and knows none of the client's message classes, so that a name misspelt
// there isn't misspelt here as well.
namespace boost::json {
class array;
class object;
class value;
}  // namespace boost::json

namespace standin {

using namespace platform;
namespace json = boost::json;

using Texts = std::map<std::string, std::string>;

// A GUID, by chances of the stand-in's own: a test may fix those of the client at any time.
std::string NewID();

}  // namespace standin
