#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "foundation/json/json.h"
#include "game/game.h"

namespace game {

class KavonBoardNode;
class KavonMatch;

// A path between two clearings, without a direction.
struct PathSegment {
  PathSegment() = default;
  PathSegment(int clearing, int other) : lower(std::min(clearing, other)), higher(std::max(clearing, other)) {}

  int lower = 0;
  int higher = 0;

  // Returns both indices combined into one number, which represents the path in JSON.
  int Code() const { return lower * 397 + higher; }
  static PathSegment FromCode(int code) { return {code / 397, code % 397}; }

  // Returns the two clearings, the one with the lower index first.
  std::pair<KavonBoardNode*, KavonBoardNode*> GetClearings(const KavonMatch& match) const;

  std::string ToString() const;

  friend bool operator==(const PathSegment&, const PathSegment&) = default;
};

}  // namespace game

template <>
struct std::hash<game::PathSegment> {
  std::size_t operator()(const game::PathSegment& path) const noexcept { return path.Code(); }
};

template <>
struct foundation::JsonKey<game::PathSegment> {
  static std::string Text(const game::PathSegment& path) { return std::to_string(path.Code()); }
  static game::PathSegment Read(std::string_view text) { return game::PathSegment::FromCode(JsonKey<int>::Read(text)); }
};
template <>
struct foundation::Json<game::PathSegment> {
  static void Write(JsonWriter& writer, const game::PathSegment& path) { writer.Int(path.Code()); }
  static void Read(JsonReader& reader, game::PathSegment& path) {
    path = game::PathSegment::FromCode(reader.Int<int>());
  }
};
