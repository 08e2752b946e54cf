#include "platform/ui/utf8.h"

namespace platform {

char32_t DecodeCharacter(std::string_view character) {
  constexpr char32_t broken = 0xFFFD;
  const auto first = static_cast<unsigned char>(character[0]);
  if (character.size() > 4 || (character.size() == 1) != (first < 0x80)) return broken;
  char32_t value = character.size() == 1 ? first : first & (0x7F >> character.size());
  for (char byte : character.substr(1)) value = value << 6 | (byte & 0x3F);
  return value > 0x10FFFF ? broken : value;
}

std::string EncodeCharacter(char32_t character) {
  if (character < 0x80) return {static_cast<char>(character)};
  const int tails = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  // As many leading ones as there are bytes.
  std::string bytes{static_cast<char>(0xFF00 >> (tails + 1) | character >> tails * 6)};
  for (int tail = tails - 1; tail >= 0; --tail) bytes += static_cast<char>(0x80 | (character >> tail * 6 & 0x3F));
  return bytes;
}

}  // namespace platform
