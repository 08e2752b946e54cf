/*
 * Converts between the UTF-8 bytes of a character and its code point, by means of Boost.Locale.
 */
#include "platform/ui/utf8.h"

#include <boost/locale/utf.hpp>
#include <iterator>

namespace platform {

using Utf8 = boost::locale::utf::utf_traits<char>;

char32_t DecodeCharacter(std::string_view character) {
  const char* at = character.data();
  const char* const end = at + character.size();
  const char32_t decoded = Utf8::decode(at, end);
  // Bytes left over after the first character also count as invalid: "ab" gives U+FFFD, not 'a'.
  return at == end && boost::locale::utf::is_valid_codepoint(decoded) ? decoded : 0xFFFD;
}

std::string EncodeCharacter(char32_t character) {
  std::string bytes;
  Utf8::encode(character, std::back_inserter(bytes));
  return bytes;
}

}  // namespace platform
