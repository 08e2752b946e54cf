#pragma once

#include "client/core/scene/placement.h"
#include "client/core/scene/screen_rect.h"
#include "framework/ui/ui.h"
#include "platform/scene/camera.h"

namespace framework::ui {

// Where enlarged things stand: so far before a camera or, without one, on the canvas that holds them.
struct ZarqSpace {
  Ref<Camera> contentCamera;
  float cameraDepth = 10;

  // Where in the world a content must be to show at a point of the screen.
  vec3 PointAt(const SceneObject& content, vec2 screenPoint) const;
  // What a box shows as, with such a place in the world.
  ScreenRect AreaOf(const SceneObject& content, const Bounds& box, const GlobalTransform& place) const;
};

// What a rectangle on a canvas covers of the screen.
ScreenRect ScreenAreaOf(const SceneObject& rectangle);

}  // namespace framework::ui
