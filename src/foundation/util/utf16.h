#pragma once

#include <string>
#include <string_view>

namespace foundation {

// Texts are stored as UTF-8. But lengths of texts and positions of characters are counted in UTF-16 units, because
// players' programs and servers have always counted like this.
//
// Invalid UTF-8 or UTF-16 becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);

// Returns whether a UTF-16 unit is only half of a character.
constexpr bool IsSurrogate(char16_t unit) { return unit >= 0xD800 && unit <= 0xDFFF; }

}  // namespace foundation
