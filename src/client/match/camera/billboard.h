#pragma once

#include "client/match/match.h"
#include "client/ui/views/update_manager.h"
#include "platform/geometry.h"

namespace client::match {

// Keeps its object turned like the board's camera, so that the pictures on it are upright on the screen. It works only
// in frames in which the camera has moved.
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

}  // namespace client::match
