#include "foundation/util/utf16.h"

#include <cstddef>

namespace foundation {
namespace {

constexpr char32_t replacement = 0xFFFD;

// Takes the next character off the text. Of a broken one only the first byte is taken.
char32_t takeCharacter(std::string_view& text) {
  const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(text[at]); };
  const unsigned char lead = byte(0);
  const std::size_t length = lead < 0x80   ? 1
                             : lead < 0xC0 ? 0
                             : lead < 0xE0 ? 2
                             : lead < 0xF0 ? 3
                             : lead < 0xF8 ? 4
                                           : 0;

  char32_t character = length == 1 ? lead : lead & (0x7F >> length);
  bool valid = length > 0 && length <= text.size();
  for (std::size_t at = 1; valid && at < length; ++at) {
    valid = (byte(at) & 0xC0) == 0x80;
    character = (character << 6) | (byte(at) & 0x3F);
  }
  // The same character must not have two spellings, and halves of characters have none.
  constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
  valid = valid && character >= least[length] && character <= 0x10FFFF && !(character >= 0xD800 && character <= 0xDFFF);
  text.remove_prefix(valid ? length : 1);
  return valid ? character : replacement;
}

void append(std::string& text, char32_t character) {
  const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
  const auto addRest = [&](int bits) { add(0x80 | ((character >> bits) & 0x3F)); };
  if (character < 0x80) {
    add(character);
  } else if (character < 0x800) {
    add(0xC0 | (character >> 6));
    addRest(0);
  } else if (character < 0x10000) {
    add(0xE0 | (character >> 12));
    addRest(6);
    addRest(0);
  } else {
    add(0xF0 | (character >> 18));
    addRest(12);
    addRest(6);
    addRest(0);
  }
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  while (!text.empty()) {
    const char32_t character = takeCharacter(text);
    if (character < 0x10000) {
      units += static_cast<char16_t>(character);
    } else {
      units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
      units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
    }
  }
  return units;
}

std::string ToUtf8(std::u16string_view units) {
  std::string text;
  for (std::size_t at = 0; at < units.size(); ++at) {
    if (!IsSurrogate(units[at])) {
      append(text, units[at]);
    } else if (units[at] < 0xDC00 && at + 1 < units.size() && units[at + 1] >= 0xDC00 && units[at + 1] <= 0xDFFF) {
      append(text, 0x10000 + ((units[at] & 0x3FF) << 10) + (units[at + 1] & 0x3FF));
      ++at;
    } else {
      append(text, replacement);
    }
  }
  return text;
}

}  // namespace foundation
