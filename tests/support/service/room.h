#pragma once

#include <map>
#include <string>

#include "platform/platform.h"

// The stand-in service reads and writes plain JSON and uses none of the client's message classes. Otherwise, a name
// misspelled there would be misspelled here, too, and no test would notice.
namespace boost::json {
class array;
class object;
class value;
}  // namespace boost::json

namespace standin {

using namespace platform;
namespace json = boost::json;

using Texts = std::map<std::string, std::string>;

// Returns a random GUID. It doesn't use the client's random generator, because a test may reset that at any time.
std::string NewID();

}  // namespace standin
