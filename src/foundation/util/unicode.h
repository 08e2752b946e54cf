#pragma once

#include <string>
#include <string_view>

// Functions that remove accents and invisible characters. Characters beyond U+FFFF stay as they are.

namespace foundation {

// Returns the text without accents and other marks that take no space of their own: "Crème" gives "Creme". Letters such
// as "ø" and "ß" stay, because they aren't another letter with a mark.
std::string RemoveDiacritics(std::string_view text);

// Returns the text without invisible formatting characters at its beginning, such as a left-to-right mark.
std::string RemoveUnicodeFormatting(std::string_view text);

}  // namespace foundation
