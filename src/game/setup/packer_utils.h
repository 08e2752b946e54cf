#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/util/enum_names.h"
#include "foundation/util/text.h"
#include "game/game.h"

// Sets of enum values as they travel in options: a mask of 32 bits, one for each value, in hexadecimal digits.
namespace game::PackerUtils {

template <NamedEnum E>
constexpr std::uint32_t BitOf(E value) {
  return std::uint32_t{1} << (static_cast<std::uint32_t>(value) % 32);
}

template <NamedEnum E>
std::string EnumCollectionToInt32HexString(const std::vector<E>& values) {
  std::uint32_t mask = 0;
  for (E value : values) mask |= BitOf(value);
  return fmt::format("{:X}", mask);
}

// In ascending order. Bits that stand for no value are passed over, and a text that is no mask has no values.
template <NamedEnum E>
std::vector<E> Int32HexStringToEnumCollection(std::string_view text) {
  if (text.starts_with("0x")) text.remove_prefix(2);
  const std::uint32_t mask = TryParseNumber<std::uint32_t>(text, 16).value_or(0);
  std::vector<E> values;
  for (E value : EnumUtil::Values<E>()) {
    if (mask & BitOf(value)) values.push_back(value);
  }
  return values;
}

}  // namespace game::PackerUtils
