#pragma once

#include <optional>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/geometry.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

// The screen of a match is full, so a dialog always covers something. These see to it that it is what matters least.

namespace client::match {

// Its object should not be covered while it is active.
class KeptInSight final : public Component {
 public:
  // A clearing has 10, a panel 25, what can be chosen 100, and what a lesson points at 1000.
  float weight = 1;

  RECORD(KeptInSight);

 private:
  const Listed<KeptInSight> listed{*this};
};

struct Obstacle {
  Rect area;
  float weight;
};

// The lower left corner at which a box within `room` covers least. Of equal places it takes the one nearest to the
// middle of the lower edge; and it leaves the corner where it is `now` only for a clearly better one.
vec2 ClearestCorner(vec2 box, const Rect& room, const std::vector<Obstacle>& obstacles, std::optional<vec2> now = {});

// Moves its object, which is held by its lower left corner on a screen canvas, to where it covers least.
class KeepsClear final : public Component {
 public:
  bool AtRest() const;

  RECORD(KeepsClear);

 private:
  void onLateUpdate() override;
  void choosePlace();
  std::vector<Obstacle> obstacles() const;

  std::optional<vec2> goal;
  vec2 sizeThen{0};
  // The next one begins there: who reads on shouldn't have to look for it.
  static inline std::optional<vec2> placeOfLast;
  double nextLook = 0;
};

}  // namespace client::match
