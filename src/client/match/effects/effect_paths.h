#pragma once

#include "client/match/match.h"
#include "client/ui/moves/path_animator.h"

namespace client::match {

// A path on which a unit is shown for some time, upright and wholly on the screen, whatever becomes of the piece or
// panel that it is about. It needs "overScreen".
class TimedPath : public PathAnimator {
 public:
  float seconds = 1;
  float unblockAfter = 0.3f;

  void Play() override;

  RECORD(TimedPath);

 protected:
  // Where the unit is so many seconds after the start, in the space of the stage.
  virtual GlobalTransform placeAt(float time) const = 0;
  // A point of the stage's rectangle, in the stage's own size.
  GlobalTransform onStage(vec2 point, float scale = 1) const;

 private:
  void onUpdate() override;

  double startedAt = 0;
};

// The unit stays where its destination was at the start.
class HoveringPath final : public TimedPath {
 public:
  // How far it keeps from the sides, and from the top and the bottom.
  vec2 margin{90, 130};

  RECORD(HoveringPath);

 private:
  void initWithContext() override;
  GlobalTransform placeAt(float) const override { return onStage(spot); }

  vec2 spot{0};
};

// The unit comes to the middle of the screen, is held up there, and goes back.
class PresentingPath final : public TimedPath {
 public:
  float travelSeconds = 0.25f;
  float scale = 1.5f;

  RECORD(PresentingPath);

 private:
  void initWithContext() override {}
  GlobalTransform placeAt(float time) const override;
};

}  // namespace client::match
