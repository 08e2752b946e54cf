#pragma once

#include <string>
#include <string_view>

// What depends on the kind of a character. Characters beyond U+FFFF stay as they are.

namespace foundation {

// The text without accents and other marks that take no room of their own: "Crème" gives "Creme". Letters such as "ø"
// and "ß" are no others with a mark, and stay.
std::string RemoveDiacritics(std::string_view text);

// The text without the invisible characters at its beginning that only steer its layout, such as a left-to-right mark.
std::string RemoveUnicodeFormatting(std::string_view text);

}  // namespace foundation
