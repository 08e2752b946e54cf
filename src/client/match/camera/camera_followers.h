#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/update_manager.h"
#include "platform/drawing/drawable.h"
#include "platform/geometry.h"

// Components that follow the board's camera. They only do work in frames in which it has moved.

namespace client::match {

// Keeps its object turned like the board's camera, so that the pictures on it are upright on the screen.
class ScaledBillboard final : public DirtyBehaviour {
 public:
  // As the camera rises from the first height to the second, the object grows to `maxScale` times its own size.
  float fromHeight = 5, toHeight = 20;
  float maxScale = 1;
  // A child that stays flat on the ground, in its original size.
  Ref<SceneObject> ground;

  void DirtyUpdate() override;

  RECORD(ScaledBillboard);

 private:
  void onStart() override;

  Ref<SceneObject> camera;
  vec3 initialScale{1};
};

// Enables some components only in the strategic view, and others only outside of it.
class AbleComponentsWhenStrategicViewChanged final : public DirtyBehaviour {
 public:
  std::vector<Ref<Drawable>> enableComponents, disableComponents;

  void DirtyUpdate() override;

  RECORD(AbleComponentsWhenStrategicViewChanged);

 private:
  void onStart() override;
};

}  // namespace client::match
