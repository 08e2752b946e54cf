#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "foundation/foundation.h"

namespace foundation {

// A 128-bit identifier. Its order is that of its lower-case text.
class Guid {
 public:
  constexpr Guid() = default;
  constexpr Guid(std::uint64_t high, std::uint64_t low) : high(high), low(low) {}

  // Takes every common form in either letter case: 32 digits, plain or grouped by hyphens, the grouped form also in
  // braces or parentheses, and {0x........,0x....,0x....,{0x..,...}}. Any other text throws std::invalid_argument.
  constexpr explicit Guid(std::string_view text);

  // A new random identifier.
  static Guid New();

  // 36 characters: lower-case digits in groups of 8, 4, 4, 4 and 12.
  std::string ToString() const;

  constexpr std::uint64_t High() const { return high; }
  constexpr std::uint64_t Low() const { return low; }
  friend constexpr auto operator<=>(const Guid&, const Guid&) = default;

 private:
  std::uint64_t high = 0;
  std::uint64_t low = 0;
};

namespace guid_text {

constexpr int Digit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

[[noreturn]] inline void Refuse() { throw std::invalid_argument("This text is not a GUID"); }

constexpr void Push(std::uint64_t& high, std::uint64_t& low, int digit) {
  if (digit < 0) Refuse();
  high = high << 4 | low >> 60;
  low = low << 4 | static_cast<std::uint64_t>(digit);
}

// {0x01234567,0x89ab,0xcdef,{0x01,0x23,0x45,0x67,0x89,0xab,0xcd,0xef}}; leading zeros may be missing.
constexpr void ParseConstants(std::string_view text, std::uint64_t& high, std::uint64_t& low) {
  auto take = [&](std::string_view expected) {
    if (!text.starts_with(expected)) Refuse();
    text.remove_prefix(expected.size());
  };
  auto number = [&](std::size_t width) {
    if (!text.starts_with("0x") && !text.starts_with("0X")) Refuse();
    text.remove_prefix(2);
    std::size_t given = 0;
    while (given < text.size() && Digit(text[given]) >= 0) ++given;
    if (given == 0 || given > width) Refuse();
    for (std::size_t i = given; i < width; ++i) Push(high, low, 0);
    for (std::size_t i = 0; i < given; ++i) Push(high, low, Digit(text[i]));
    text.remove_prefix(given);
  };
  take("{");
  number(8);
  take(",");
  number(4);
  take(",");
  number(4);
  take(",{");
  for (int i = 0; i < 8; ++i) {
    if (i > 0) take(",");
    number(2);
  }
  take("}}");
  if (!text.empty()) Refuse();
}

}  // namespace guid_text

constexpr Guid::Guid(std::string_view text) {
  using namespace guid_text;
  if (text.starts_with("{0x") || text.starts_with("{0X")) {
    ParseConstants(text, high, low);
    return;
  }
  if (text.size() == 38) {
    bool braces = text.front() == '{' && text.back() == '}';
    bool parentheses = text.front() == '(' && text.back() == ')';
    if (!braces && !parentheses) Refuse();
    text = text.substr(1, 36);
  }
  if (text.size() != 32 && text.size() != 36) Refuse();
  bool grouped = text.size() == 36;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (grouped && (i == 8 || i == 13 || i == 18 || i == 23)) {
      if (text[i] != '-') Refuse();
    } else {
      Push(high, low, Digit(text[i]));
    }
  }
}

}  // namespace foundation

template <>
struct std::hash<foundation::Guid> {
  std::size_t operator()(const foundation::Guid& guid) const noexcept {
    return guid.High() ^ (guid.Low() * 0x9E3779B97F4A7C15u);
  }
};
