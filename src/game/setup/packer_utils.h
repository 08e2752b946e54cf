#pragma once

#include <fmt/format.h>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/json/json.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "foundation/util/text.h"
#include "game/game.h"

// The options of a match are a flat map of texts, which other players' programs read and write. This packs more than
// texts into them, and reads it again. Each reader answers false for what is none of its kind.
namespace game::PackerUtils {

using Options = OrderedMap<std::string, std::string>;
// What follows the prefix of an option's name, between the dots.
using Segments = std::span<const std::string_view>;

// The most items that an option may ask for: its sender could name any number.
inline constexpr int MostItems = 32;

// ---- Lists: PREFIX.0, PREFIX.1 and so on

// `pack` gets the name of each option, its item, and the options.
template <class Items, class Pack>
void PackArraylike(std::string_view prefix, const Items& items, Options& options, Pack&& pack) {
  int index = 0;
  for (const auto& item : items) pack(fmt::format("{}.{}", prefix, index++), item, options);
}

// Missing items up to the one that is named are made. `unpack` gets the segments after the index, the value and the
// item.
template <class T, class MakeItem, class Unpack>
bool UnpackList(Segments segments, std::string_view value, std::vector<T>& list, MakeItem&& makeItem, Unpack&& unpack) {
  const std::optional<int> index = segments.empty() ? std::nullopt : TryParseNumber<int>(segments.front());
  if (!index || *index < 0 || *index >= MostItems) return false;
  while (std::cmp_less_equal(list.size(), *index)) list.push_back(makeItem());
  return unpack(segments.subspan(1), value, list[*index]);
}

// ---- Maps: PREFIX.NAME

template <class Items, class Pack>
void PackStringDict(std::string_view prefix, const Items& items, Options& options, Pack&& pack) {
  for (const auto& [name, item] : items) pack(fmt::format("{}.{}", prefix, name), item, options);
}

inline bool UnpackStringDictPair(Segments segments, std::string_view value, Options& map) {
  if (segments.empty()) return false;
  map[segments.front()] = value;
  return true;
}

// ---- Small records, as JSON

// Throws where there is such an option already.
template <class T>
void PackSmallData(std::string_view name, const T& value, Options& options) {
  if (options.contains(name)) throw std::invalid_argument(fmt::format("There is an option {} already", name));
  options[name] = JSON::ToJSON(value);
}

template <class T>
bool UnpackSmallData(std::string_view value, T& result) {
  return JSON::TryDeserialize(value, result);
}

template <class T>
bool UnpackSmallDataList(Segments segments, std::string_view value, std::vector<T>& list) {
  return UnpackList(
      segments, value, list, [] { return T(); },
      [](Segments, std::string_view text, T& item) { return UnpackSmallData(text, item); });
}

// ---- Sets of enum values: a mask of 32 bits, one for each value, in hexadecimal digits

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
