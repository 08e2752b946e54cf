#pragma once

#include "client/match/match.h"
#include "platform/drawing/drawable.h"

namespace client::match {

// Draws the scene's fog over the object's rectangle, which lies on the ground. The farther the ground is from the
// camera, the thicker the fog.
class FogOverLand final : public Drawable {
 public:
  RECORD(FogOverLand);

 private:
  void onLateUpdate() override;
  // The fog is global, and must not outlive the board's scene.
  void onDestroy() override { SceneFog() = {}; }
  void draw(Painter& painter) override;

  Fog shown;
  vec3 eye{0};
};

}  // namespace client::match
