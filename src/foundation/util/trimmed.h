#pragma once

#include <cstddef>
#include <string_view>

namespace foundation {

// The text without the white space at its ends.
constexpr std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view spaces = " \t\r\n";
  const std::size_t first = text.find_first_not_of(spaces);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(spaces) + 1 - first);
}

}  // namespace foundation
