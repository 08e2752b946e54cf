#pragma once

#include <charconv>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <type_traits>
#include <vector>

#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"

// Helpers for texts. Texts are UTF-8, and no locale takes part in any of this.
//
// There is no function here for what is as short with std or fmt:
//   is it empty                       text.empty()
//   the text of a number              std::to_string for integers, TextOf for fractions
//   joined texts, or bold ones        fmt::format("<b>{}</b>", text)
//   does it start or end with         text.starts_with, text.ends_with
//   does either begin with the other  a.starts_with(b) || b.starts_with(a)
//   a list for people                 JoinString(items, ", ")
//   the bytes of its UTF-16 units     std::as_bytes(std::span(units)), with the units of utf16.h
//   a number within limits            std::clamp
//   a time stamp                      runtime::Clock: UtcMilliseconds(), LocalMilliseconds()
//   a time stamp as a time, or back   std::chrono::sys_time<milliseconds>, time_since_epoch(); json/date.h
//   the year and month of a time      std::chrono::year_month_day
//   without accents                   unicode.h
namespace foundation {

// Returns the spelling of a boolean in texts for logs, and in data such as match options.
constexpr const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

// Returns a text for developers: texts stay as they are, numbers are decimal, enums are shown by name, and objects by
// their ToString(). A pointer or an optional gives the text of what it holds, or an empty text if it holds nothing.
template <class T>
std::string TextOf(const T& item) {
  if constexpr (std::convertible_to<const T&, std::string_view>) {
    return std::string(std::string_view(item));
  } else if constexpr (NamedEnum<T>) {
    return EnumUtil::ToString(item);
  } else if constexpr (std::same_as<T, bool>) {
    return item ? "true" : "false";
  } else if constexpr (std::is_arithmetic_v<T>) {
    char digits[32];
    return std::string(digits, std::to_chars(std::begin(digits), std::end(digits), item).ptr);
  } else if constexpr (requires { item.ToString(); }) {
    return item.ToString();
  } else {
    return item ? TextOf(*item) : std::string();
  }
}

// Joins the texts of the items, with the separator between neighbors. An item without text still gets its separators.
template <class Sequence>
std::string JoinString(Sequence&& items, std::string_view separator) {
  std::string text;
  bool first = true;
  for (auto&& item : items) {
    if (!first) text += separator;
    first = false;
    text += TextOf(item);
  }
  return text;
}

// Returns the pieces between the separators, including empty ones. They are views of `text`.
std::vector<std::string_view> Split(std::string_view text, char separator);

// Returns the number that makes up the whole text, or nullopt if the text is anything else or the number doesn't fit.
template <std::integral Number>
std::optional<Number> TryParseNumber(std::string_view text, int base = 10) {
  Number number;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number, base);
  if (error != std::errc() || rest != end) return std::nullopt;
  return number;
}

// Replace() returns the text with each occurrence of `part` replaced; Without() leaves them out. With an empty `part`,
// the text stays as it is.
std::string Replace(std::string_view text, std::string_view part, std::string_view by);
inline std::string Without(std::string_view text, std::string_view part) { return Replace(text, part, ""); }

// Returns the text with the letters A to Z in lower case; all other letters stay as they are. Keys are compared in this
// form.
std::string LowerCase(std::string_view text);

// Replaces "<br>" and the two characters "\n" in a written text by real line breaks.
std::string ParseNewLines(std::string_view text);

// Returns the first `charCount` characters, followed by `ellipsis`. A text that isn't longer stays as it is. Characters
// are counted in UTF-16 units, and none is cut in half.
std::string Ellipsify(std::string_view text, std::size_t charCount, std::string_view ellipsis);

// Returns one byte for each two hexadecimal digits. Throws std::invalid_argument for any other text.
std::vector<std::uint8_t> HexStringToBytes(std::string_view hex);

// Returns the names and values after the first "?" of an address; a text without "?" is taken as the query itself.
// Names are converted to lower case. A name that is repeated has several values. A name without "=", or whose value
// contains another "=", gets an empty value. Percent-encoded characters aren't decoded.
OrderedMap<std::string, std::vector<std::string>> ParseQueryString(std::string_view address);

}  // namespace foundation
