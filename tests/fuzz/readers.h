#pragma once

#include <span>
#include <string>
#include <string_view>

#include "support/service/network.h"

namespace fuzz {

// One kind of text that reaches the client from outside.
struct Reader {
  const char* name;
  // The line on which the stand-in sends such texts. On the web, they come from addresses that contain `about`.
  standin::Line line;
  std::string_view about;
  // Does with a text what the client does, as far as that needs no screen. Returns whether it was understood. Any
  // exception is a fault. A client must be running.
  bool (*read)(const std::string& text);
};

std::span<const Reader> Readers();

}  // namespace fuzz
