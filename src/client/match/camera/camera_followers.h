#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/update_manager.h"
#include "platform/drawing/drawable.h"
#include "platform/geometry.h"

// What follows the board's camera. It works only in frames in which that has moved.

namespace client::match {

// Keeps its object turned like the board's camera, so that the pictures on it are upright on the screen.
class ScaledBillboard final : public DirtyBehaviour {
 public:
  // Between these two heights of the camera it grows from its own size to `maxScale` times that.
  float fromHeight = 5, toHeight = 20;
  float maxScale = 1;
  // A child that goes on lying flat, in the size that it had.
  Ref<SceneObject> ground;

  void DirtyUpdate() override;

  RECORD(ScaledBillboard);

 private:
  void onStart() override;

  Ref<SceneObject> camera;
  vec3 initialScale{1};
};

// Has some components enabled in the strategic view only, and others everywhere else.
class AbleComponentsWhenStrategicViewChanged final : public DirtyBehaviour {
 public:
  std::vector<Ref<Drawable>> enableComponents, disableComponents;

  void DirtyUpdate() override;

  RECORD(AbleComponentsWhenStrategicViewChanged);

 private:
  void onStart() override;
};

}  // namespace client::match
