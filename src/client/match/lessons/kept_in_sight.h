#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/geometry.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

// The screen of a match is full, so a dialog always covers something. These components make it cover what matters
// least.

namespace client::match {

// Marks an object that dialogs should not cover while it is active.
class KeptInSight final : public Component {
 public:
  // The object's importance. A clearing has 10, the panel of a question 300, and what a lesson points at 1000.
  float weight = 1;

  RECORD(KeptInSight);

 private:
  const Listed<KeptInSight> listed{*this};
};

struct Obstacle {
  Rect area;
  float weight;
};

// Returns the lower left corner of the best place for a box of this size within `room`. The best place is where the box
// covers as little of the `obstacles` as possible, above all of those with a high weight. If several places are equally
// good, the one nearest to the middle of the lower edge is chosen. If the box is already on the screen, pass its corner
// as `now`. Then another place is only chosen if it is clearly better.
vec2 ClearestCorner(vec2 box, const Rect& room, const std::vector<Obstacle>& obstacles, std::optional<vec2> now = {});

// Moves its object to where it covers as little as possible of the objects with a KeptInSight component. The object
// must be placed by its lower left corner on a screen canvas. It doesn't make way for what lies on the map while the
// player moves that, because they may be about to press a button on the object.
class KeepsClear final : public Component {
 public:
  bool AtRest() const;

  RECORD(KeepsClear);

 private:
  void onLateUpdate() override;
  void choosePlace();
  std::vector<Obstacle> obstacles();

  std::optional<vec2> goal;
  vec2 sizeThen{0};
  // Where the last dialog stood. The next one begins there, so that the player needn't look for it.
  static inline std::optional<vec2> placeOfLast;
  double nextLook = 0;
  // The areas of what lies on the map, by instance id. They stay as they are while the player moves the map.
  std::unordered_map<std::int32_t, Rect> areasOnMap;
};

}  // namespace client::match
