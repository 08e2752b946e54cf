#pragma once

#include <span>
#include <string>
#include <string_view>

#include "support/service/network.h"

namespace fuzz {

// One kind of text that reaches the client from outside.
struct Reader {
  const char* name;
  // Where the stand-in sends such texts: on a line and, on the web, from addresses that hold `about`.
  standin::Line line;
  std::string_view about;
  // Does with a text what the client does, as far as that needs no screen, and answers whether it was understood.
  // Whatever it throws is a fault. A client must be running.
  bool (*read)(const std::string& text);
};

std::span<const Reader> Readers();

}  // namespace fuzz
