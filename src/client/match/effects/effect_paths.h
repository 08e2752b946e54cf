#pragma once

#include "client/match/match.h"
#include "client/ui/moves/path_animator.h"

namespace client::match {

// The base class of paths that show an effect on the screen for some time. The effect stays upright and entirely on the
// screen, even if the piece or panel to which it belongs moves or disappears. `overScreen` must be true, so that
// stage() is the canvas over the screen.
class TimedPath : public PathAnimator {
 public:
  float seconds = 1;
  float unblockAfter = 0.3f;

  void Play() override;

  RECORD(TimedPath);

 protected:
  // Returns where the effect is `time` seconds after Play(), in the coordinates of the canvas over the screen.
  virtual GlobalTransform placeAt(float time) const = 0;
  // Returns the transform of an effect at a point of stage(), the canvas over the screen. `scale` is relative to the
  // canvas.
  GlobalTransform onStage(vec2 point, float scale = 1) const;

 private:
  void onUpdate() override;

  double startedAt = 0;
};

// Shows an effect in one place: where its destination was when the effect began.
class HoveringPath final : public TimedPath {
 public:
  // How far the effect keeps from the sides of the screen, and from the top and the bottom.
  vec2 margin{90, 130};

  RECORD(HoveringPath);

 private:
  void initWithContext() override;
  GlobalTransform placeAt(float) const override { return onStage(spot); }

  vec2 spot{0};
};

// Moves the effect to the middle of the screen, holds it up there, and moves it back.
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
