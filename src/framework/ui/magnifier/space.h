#pragma once

#include "client/core/scene/placement.h"
#include "client/core/scene/screen_rect.h"
#include "framework/ui/ui.h"
#include "platform/scene/camera.h"

namespace framework::ui {

// Where magnified content is placed: `cameraDepth` in front of a camera or, without one, on the canvas that contains
// the content.
struct ZarqSpace {
  Ref<Camera> contentCamera;
  float cameraDepth = 10;

  // Converts a point on the screen to a position in the world. If `content` is moved to this position, it appears at
  // `screenPoint`.
  vec3 PointAt(const SceneObject& content, vec2 screenPoint) const;
  // Returns the area of the screen that the box covers if it has this place in the world.
  ScreenRect AreaOf(const SceneObject& content, const Bounds& box, const GlobalTransform& place) const;
};

// Returns the area of the screen that a rectangle on a canvas covers.
ScreenRect ScreenAreaOf(const SceneObject& rectangle);

}  // namespace framework::ui
