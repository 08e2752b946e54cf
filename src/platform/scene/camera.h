#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "platform/geometry.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

namespace platform {

// Whether a camera first fills its part of the window with its background color.
VORN_ENUM(ClearMode, Color, Nothing);

// Sees the world from where its object stands, along the object's z axis. Screen points are pixels from the lower left
// corner of the window.
class Camera final : public Component {
 public:
  bool orthographic = false;
  float fieldOfView = 60;      // degrees from bottom to top
  float orthographicSize = 5;  // half the height that it sees
  float nearPlane = 0.3f;
  float farPlane = 1000;
  float depth = 0;                  // cameras draw from the lowest to the highest
  std::uint32_t cullingMask = ~0u;  // one bit for each layer that it sees
  Rect viewport{0, 0, 1, 1};        // its part of the window, as fractions
  ClearMode clear = ClearMode::Color;
  Color background{0.1f, 0.1f, 0.12f, 1};

  // Returns the enabled cameras in the order in which they draw.
  static std::vector<Camera*> All();
  // Returns the first enabled camera on an object with this tag; nullptr if there is none.
  static Camera* WithTag(std::string_view tag);
  static Camera* Main() { return WithTag("MainCamera"); }

  Rect PixelRect() const;
  float Aspect() const;

  // Returns the matrix from the world to what GLM calls clip space.
  mat4 ViewProjection() const;

  // In screen and viewport points, z is the distance in front of the camera, in world units (negative behind it).
  vec3 WorldToScreen(vec3 point) const;
  vec3 WorldToViewport(vec3 point) const;  // from (0,0) to (1,1)
  vec3 ScreenToWorld(vec3 point) const;
  vec3 ViewportToWorld(vec3 point) const;
  // The ray begins at the near plane.
  Ray ScreenRay(vec2 point) const;
  Ray ViewportRay(vec2 point) const;

  // Returns whether the box, in world coordinates, may be visible. Returns false if the whole box lies outside of one
  // of the six planes of the view frustum.
  bool Sees(const Bounds& box) const;

  RECORD(Camera);

 private:
  // Returns half the width and height of what the camera sees at this distance, in world units.
  vec2 halfView(float distance) const;

  const Listed<Camera> listed{*this};
};

}  // namespace platform
