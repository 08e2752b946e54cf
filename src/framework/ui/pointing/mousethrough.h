#pragma once

#include "client/core/scene/picking.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Shows a separate scene in a rectangle on a canvas, which must be drawn over everything else. The camera draws the
// scene under the canvas, so nothing on a canvas may cover the rectangle. Pointers in the rectangle reach the scene.
// The rectangle needs a HitArea and a collider.
class MousethroughWindow final : public Component, public IMousethroughArea {
 public:
  // The camera's object also needs a MousethroughCamera.
  Ref<Camera> camera;

  std::vector<CameraRaycastHit> GetMousethroughHits(const RayHit& hit) override;
  std::optional<CameraRaycastHit> GetBestHit(const RayHit& hit) override;
  vec3 MousethroughScreenToGlobalPoint(vec2 screenPoint) override { return vec3(screenPoint, 0); }

  RECORD(MousethroughWindow);

 private:
  void onLateUpdate() override;
};

// Connects the camera on its object to the MousethroughWindow that shows its picture. Everything that the camera shows
// must be below its object.
class MousethroughCamera final : public Component, public IMousethroughCamera {
 public:
  Ref<MousethroughWindow> window;

  SceneObject* VirtualParent() override { return window ? &window->Object() : nullptr; }

  RECORD(MousethroughCamera);
};

}  // namespace framework::ui
