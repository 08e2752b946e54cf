#pragma once

#include "client/match/match.h"
#include "platform/drawing/drawable.h"

namespace client::match {

// The scene's fog as it lies between the camera and the ground: the thicker, the further away that is. It covers its
// rectangle, which lies on the ground.
class FogOverLand final : public Drawable {
 public:
  RECORD(FogOverLand);

 private:
  void onLateUpdate() override;
  // The fog goes with its scene.
  void onDestroy() override { SceneFog() = {}; }
  void draw(Painter& painter) override;

  Fog shown;
  vec3 eye{0};
};

}  // namespace client::match
