#pragma once

#include <string>
#include <string_view>

#include "client/shell/shell.h"

// What others have written may be of any length, and must not push the buttons of a screen out of reach.
namespace client::shell {

// Another player's name without its friend code, and no longer than a seat has room for. It is for a label without
// tags.
std::string ShownName(std::string_view username);

// These two are for a text with tags, which shows them letter for letter. The name keeps its friend code.
std::string EscapedName(std::string_view name);
// Why a service refuses, on one line.
std::string EscapedServiceText(std::string_view reason);

}  // namespace client::shell
