#include "foundation/util/utf16.h"

#include <boost/locale/utf.hpp>
#include <iterator>

namespace foundation {
namespace {

// Converts between UTF-8 and UTF-16. Each unit outside of valid characters becomes a U+FFFD of its own.
template <class To, class From>
std::basic_string<To> convert(std::basic_string_view<From> text) {
  namespace utf = boost::locale::utf;
  std::basic_string<To> converted;
  const From* const end = text.data() + text.size();
  for (const From* at = text.data(); at != end;) {
    const From* next = at;
    const utf::code_point character = utf::utf_traits<From>::decode(next, end);
    const bool valid = utf::is_valid_codepoint(character);
    utf::utf_traits<To>::encode(valid ? character : 0xFFFD, std::back_inserter(converted));
    at = valid ? next : at + 1;
  }
  return converted;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) { return convert<char16_t>(text); }
std::string ToUtf8(std::u16string_view units) { return convert<char>(units); }

}  // namespace foundation
