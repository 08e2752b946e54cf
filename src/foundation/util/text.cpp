/*
 * Works on the bytes of UTF-8 texts; only Ellipsify goes through UTF-16, because it counts units.
 * The loops that search shorten their own view from the front and leave the caller's text alone.
 * ParseNewLines builds on Replace, and ParseQueryString on LowerCase.
 */
#include "foundation/util/text.h"

#include <stdexcept>

#include "foundation/util/utf16.h"

namespace foundation {

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
    pieces.push_back(text.substr(0, end));
  }
  // What follows the last separator is a piece too: "a,b," gives "a", "b" and "", and an empty
  // text gives one empty piece.
  pieces.push_back(text);
  return pieces;
}

std::string Replace(std::string_view text, std::string_view part, std::string_view by) {
  // An empty part would be found at 0 without shortening the text, so the loop below would never
  // end.
  if (part.empty()) return std::string(text);
  std::string replaced;
  // The search goes on behind each match, so inserted text isn't searched again: "aaa" with "aa"
  // replaced by "a" becomes "aa".
  for (std::size_t found; (found = text.find(part)) != text.npos; text.remove_prefix(found + part.size())) {
    replaced += text.substr(0, found);
    replaced += by;
  }
  replaced += text;
  return replaced;
}

std::string LowerCase(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) {
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
  return lower;
}

std::string ParseNewLines(std::string_view text) { return Replace(Replace(text, "\\n", "\n"), "<br>", "\n"); }

std::string Ellipsify(std::string_view text, std::size_t charCount, std::string_view ellipsis) {
  const std::u16string units = ToUtf16(text);
  if (units.size() <= charCount) return std::string(text);
  // If the first unit left out is the second half of a surrogate pair, the first half has to go as
  // well.
  const bool cutsCharacter = IsSurrogate(units[charCount]) && units[charCount] >= 0xDC00;
  std::string cut = ToUtf8(std::u16string_view(units).substr(0, charCount - cutsCharacter));
  cut += ellipsis;
  return cut;
}

std::vector<std::uint8_t> HexStringToBytes(std::string_view hex) {
  if (hex.size() % 2 != 0) throw std::invalid_argument("Hex string cannot contain an odd number of characters.");
  std::vector<std::uint8_t> bytes(hex.size() / 2);
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    const char* digits = hex.data() + 2 * i;
    // Parsing stops at the first character that isn't a digit, so "1g" ends one short and is
    // refused.
    if (std::from_chars(digits, digits + 2, bytes[i], 16).ptr != digits + 2) {
      throw std::invalid_argument("Not a hexadecimal number: " + std::string(digits, 2));
    }
  }
  return bytes;
}

OrderedMap<std::string, std::vector<std::string>> ParseQueryString(std::string_view address) {
  if (const std::size_t mark = address.find('?'); mark != address.npos) address.remove_prefix(mark + 1);
  OrderedMap<std::string, std::vector<std::string>> query;
  for (bool more = true; more;) {
    const std::size_t end = address.find('&');
    const std::string_view pair = address.substr(0, end);
    more = end != address.npos;
    if (more) address.remove_prefix(end + 1);

    const std::size_t equals = pair.find('=');
    const std::string_view value = equals == pair.npos ? "" : pair.substr(equals + 1);
    // A repeated name adds to its list: "a=1&A=2&b" gives "a" the values "1" and "2", and "b" an
    // empty one.
    query[LowerCase(pair.substr(0, equals))].emplace_back(value.find('=') == value.npos ? value : "");
  }
  return query;
}

}  // namespace foundation
