#pragma once

#include <algorithm>
#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "foundation/foundation.h"

namespace foundation {

// A 128-bit identifier. GUIDs have the same order as their texts in lower case.
class Guid {
 public:
  constexpr Guid() = default;
  constexpr Guid(std::uint64_t high, std::uint64_t low) : high(high), low(low) {}

  // Accepts these forms, in either letter case. Throws std::invalid_argument for any other text.
  //
  //   0123456789abcdef0123456789abcdef
  //   01234567-89ab-cdef-0123-456789abcdef      (also in braces or parentheses)
  //   {0x01234567,0x89ab,0xcdef,{0x01,0x23,0x45,0x67,0x89,0xab,0xcd,0xef}}
  constexpr explicit Guid(std::string_view text);

  // A new random identifier.
  static Guid New();

  // 36 characters: 8-4-4-4-12 hexadecimal digits in lower case.
  std::string ToString() const;
  // Like ToString(), but doesn't create a string.
  std::array<char, 36> Characters() const;

  constexpr std::uint64_t High() const { return high; }
  constexpr std::uint64_t Low() const { return low; }
  friend constexpr auto operator<=>(const Guid&, const Guid&) = default;

 private:
  std::uint64_t high = 0;
  std::uint64_t low = 0;
};

namespace guid_text {

[[noreturn]] inline void Refuse() { throw std::invalid_argument("This text is not a GUID"); }

// The value of each hexadecimal digit; -1 for other characters.
inline constexpr auto digitValues = [] {
  std::array<signed char, 256> values{};
  values.fill(-1);
  for (int i = 0; i < 10; ++i) values['0' + i] = static_cast<signed char>(i);
  for (int i = 0; i < 6; ++i) values['a' + i] = values['A' + i] = static_cast<signed char>(10 + i);
  return values;
}();

// Returns the number that these hexadecimal digits stand for. There may be 16 at most.
constexpr std::uint64_t Number(std::string_view digits) {
  std::uint64_t number = 0;
  int misfits = 0;
  for (char c : digits) {
    const int value = digitValues[static_cast<unsigned char>(c)];
    misfits |= value;
    number = number << 4 | (value & 15);
  }
  if (misfits < 0) Refuse();
  return number;
}

// Parses a GUID of the form {0x01234567,0x89ab,0xcdef,{0x01,0x23,0x45,0x67,0x89,0xab,0xcd,0xef}}, one part after
// another. Leading zeros may be missing.
class Constants {
 public:
  constexpr explicit Constants(std::string_view text) : text(text) {}

  constexpr Constants& Take(std::string_view expected) {
    if (!text.starts_with(expected)) Refuse();
    text.remove_prefix(expected.size());
    return *this;
  }
  constexpr std::uint64_t TakeNumber(std::size_t width) {
    if (!text.starts_with("0x") && !text.starts_with("0X")) Refuse();
    text.remove_prefix(2);
    const std::size_t length = std::min(text.find_first_of(",}"), text.size());
    if (length == 0 || length > width) Refuse();
    const std::uint64_t number = Number(text.substr(0, length));
    text.remove_prefix(length);
    return number;
  }
  constexpr void End() const {
    if (!text.empty()) Refuse();
  }

 private:
  std::string_view text;
};

}  // namespace guid_text

constexpr Guid::Guid(std::string_view text) {
  using namespace guid_text;
  if (text.starts_with("{0x") || text.starts_with("{0X")) {
    Constants constants(text);
    high = constants.Take("{").TakeNumber(8);
    high = high << 16 | constants.Take(",").TakeNumber(4);
    high = high << 16 | constants.Take(",").TakeNumber(4);
    constants.Take(",{");
    for (int i = 0; i < 8; ++i) low = low << 8 | constants.Take(i == 0 ? "" : ",").TakeNumber(2);
    constants.Take("}}").End();
    return;
  }
  if (text.size() == 38) {
    const bool braces = text.front() == '{' && text.back() == '}';
    const bool parentheses = text.front() == '(' && text.back() == ')';
    if (!braces && !parentheses) Refuse();
    text = text.substr(1, 36);
  }
  if (text.size() == 32) {
    high = Number(text.substr(0, 16));
    low = Number(text.substr(16));
  } else if (text.size() == 36 && text[8] == '-' && text[13] == '-' && text[18] == '-' && text[23] == '-') {
    high = Number(text.substr(0, 8)) << 32 | Number(text.substr(9, 4)) << 16 | Number(text.substr(14, 4));
    low = Number(text.substr(19, 4)) << 48 | Number(text.substr(24));
  } else {
    Refuse();
  }
}

}  // namespace foundation

template <>
struct std::hash<foundation::Guid> {
  std::size_t operator()(const foundation::Guid& guid) const noexcept {
    return guid.High() ^ (guid.Low() * 0x9E3779B97F4A7C15u);
  }
};
