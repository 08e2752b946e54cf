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
// For the rest, std and fmt say it as shortly:
//   is it empty                       text.empty()
//   the text of a number              std::to_string for integers, TextOf for fractions
//   texts one after another, bold     fmt::format("<b>{}</b>", text)
//   does it start or end with         text.starts_with, text.ends_with
//   does one begin with the other     a.starts_with(b) || b.starts_with(a)
//   a list for people                 JoinString(items, ", ")
//   its UTF-16 units, as bytes        std::as_bytes(std::span(units)), with the units of utf16.h
//   a number within limits            std::clamp
//   a time stamp                      runtime::Clock: UtcMilliseconds(), LocalMilliseconds()
//   from a time stamp, and to one     std::chrono::sys_time<milliseconds>, time_since_epoch(); json/date.h
//   its year and month                std::chrono::year_month_day
//   without accents                   unicode.h
namespace foundation {

// A truth value as options and the descriptions of records spell it.
constexpr const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

// How a thing shows in texts for developers: texts as they are, numbers in decimal, enums by name, whatever has one by
// its ToString(). A pointer or an optional shows what it holds, and nothing when it holds nothing.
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

// The texts of the items with a separator between neighbours. An item without text still gets its separators.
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

// The pieces between the separators, empty ones too. They are views of the text.
std::vector<std::string_view> Split(std::string_view text, char separator);

// The number that makes up the whole text, or none when the text is anything else or the number doesn't fit.
template <std::integral Number>
std::optional<Number> TryParseNumber(std::string_view text, int base = 10) {
  Number number;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number, base);
  if (error != std::errc() || rest != end) return std::nullopt;
  return number;
}

// The text with each occurrence of a part replaced, or left out. An empty part occurs nowhere.
std::string Replace(std::string_view text, std::string_view part, std::string_view by);
inline std::string Without(std::string_view text, std::string_view part) { return Replace(text, part, ""); }

// The text with the letters A to Z in lower case. Keys are compared so; all other letters stay as they are.
std::string LowerCase(std::string_view text);

// Line breaks of written texts, "\n" in two characters and "<br>", as real ones.
std::string ParseNewLines(std::string_view text);

// The first so many characters, followed by an ellipsis; a text that isn't longer stays as it is. Characters are
// counted in UTF-16 units, and none is cut in half.
std::string Ellipsify(std::string_view text, std::size_t charCount, std::string_view ellipsis);

// One byte for each two hexadecimal digits. Anything else throws std::invalid_argument.
std::vector<std::uint8_t> HexStringToBytes(std::string_view hex);

// The names and values behind the first "?" of an address, or of a query that stands alone. Letter case makes no
// difference to a name: names come in lower case. A name that is repeated has several values. What has no value, or
// more than one "=", has an empty one. Percent signs are left as they are.
OrderedMap<std::string, std::vector<std::string>> ParseQueryString(std::string_view address);

}  // namespace foundation
