#pragma once

#include <string>
#include <string_view>

namespace foundation {

// Texts are UTF-8 everywhere in memory. Where the length of a text or a single character matters, what counts are its
// UTF-16 units: players' programs and servers have always counted so.
//
// What is no valid UTF-8 or UTF-16 becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);

// A unit that is only half of a character.
constexpr bool IsSurrogate(char16_t unit) { return unit >= 0xD800 && unit <= 0xDFFF; }

}  // namespace foundation
