#pragma once

#include <string>
#include <string_view>

#include "platform/platform.h"

// For going through a UTF-8 text character by character. A character takes one to four bytes.

namespace platform {

// Returns whether a byte belongs to a character that began before it.
constexpr bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

// Returns the character that begins at a place of a text.
constexpr std::string_view CharacterAt(std::string_view text, std::size_t place) {
  std::size_t end = place + 1;
  while (end < text.size() && ContinuesCharacter(text[end])) ++end;
  return text.substr(place, end - place);
}

// Returns U+FFFD for an invalid character.
char32_t DecodeCharacter(std::string_view character);
std::string EncodeCharacter(char32_t character);

}  // namespace platform
