#pragma once

#include <string>
#include <string_view>

#include "platform/platform.h"

// Texts are walked character by character, which take one to four bytes.

namespace platform {

// Whether a byte belongs to a character that began before it.
constexpr bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

// The character that begins at a place of a text.
constexpr std::string_view CharacterAt(std::string_view text, std::size_t place) {
  std::size_t end = place + 1;
  while (end < text.size() && ContinuesCharacter(text[end])) ++end;
  return text.substr(place, end - place);
}

// What is no valid character reads as U+FFFD.
char32_t DecodeCharacter(std::string_view character);
std::string EncodeCharacter(char32_t character);

}  // namespace platform
