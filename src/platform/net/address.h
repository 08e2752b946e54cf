#pragma once

#include <string>
#include <string_view>

#include "platform/platform.h"

namespace platform {

// Escapes the characters that an address can't contain, such as blanks, double quotes and letters with accents, and
// nothing else. Existing escapes stay as they are.
std::string RepairAddress(std::string_view address);

// Escapes everything but letters, digits and "-_.~", so that any text can be the value of a query.
std::string EscapeForQuery(std::string_view text);

// Whether the address leads to the machine that this runs on.
bool IsLoopback(std::string_view address);

// The parts of "scheme://host:port/path?query". Throws std::invalid_argument when it is no such address.
struct Address {
  explicit Address(std::string_view text);

  std::string scheme;  // in lower case
  std::string host;    // without the brackets of an IPv6 address
  std::string port;    // the usual one of the scheme when none is given
  std::string target;  // path and query, at least "/"

  // Host and port as one text.
  std::string Authority() const;
};

}  // namespace platform
