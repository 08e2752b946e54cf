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

// The options of a match are a flat map of strings, which other players' programs read and write, too. These functions
// store lists, maps and records in such a map, and read them again. The functions whose names begin with "Unpack"
// return false if the option doesn't have the expected form.
namespace game::PackerUtils {

using Options = OrderedMap<std::string, std::string>;
// The parts of an option's name after its prefix. They are separated by dots.
using Segments = std::span<const std::string_view>;

// The most items that a list may have. Without a limit, a single option such as PREFIX.1000000 would create a million
// items.
inline constexpr int MostItems = 32;

// ---- Lists: PREFIX.0, PREFIX.1 and so on

// Calls pack(name, item, options) for each item, where `name` is the name of the item's option.
template <class Items, class Pack>
void PackArraylike(std::string_view prefix, const Items& items, Options& options, Pack&& pack) {
  int index = 0;
  for (const auto& item : items) pack(fmt::format("{}.{}", prefix, index++), item, options);
}

// Reads one item of a list from an option. For the option PREFIX.2.name, `segments` is {"2", "name"}: the item has the
// index 2, and unpack({"name"}, value, item) is called. If the list is too short, makeItem() creates the missing items.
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

// Throws std::invalid_argument if there is an option of this name already.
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

// Returns the enum values in a mask, in ascending order. Ignores bits that stand for no value, and returns an empty
// list if the text isn't a mask.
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
