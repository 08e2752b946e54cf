#pragma once

#include <string>
#include <string_view>

#include "client/shell/shell.h"

// Shortens and escapes what other people have written, which may be of any length, and must not push the buttons of a
// screen out of reach.
namespace client::shell {

// Returns another player's name without its friend code, cut to the length that a seat has room for. Tags in it aren't
// escaped, so it is meant for a label that ignores tags.
std::string ShownName(std::string_view username);

// Returns a name, shortened and escaped for a text with tags. It keeps its friend code.
std::string EscapedName(std::string_view name);
// Returns a service's reason for a refusal on one line, shortened and escaped for a text with tags.
std::string EscapedServiceText(std::string_view reason);

}  // namespace client::shell
