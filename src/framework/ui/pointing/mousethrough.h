#pragma once

#include "client/core/scene/picking.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// On a rectangle of a canvas that is drawn over everything: a window to a scene of its own. The camera shows its
// picture there, where nothing of a canvas may lie, and pointers reach the scene as if it stood in the window. The
// rectangle needs a HitArea and a collider.
class MousethroughWindow final : public Component, public IMousethroughArea {
 public:
  // It has a MousethroughCamera beside it.
  Ref<Camera> camera;

  std::vector<CameraRaycastHit> GetMousethroughHits(const RayHit& hit) override;
  std::optional<CameraRaycastHit> GetBestHit(const RayHit& hit) override;
  vec3 MousethroughScreenToGlobalPoint(vec2 screenPoint) override { return vec3(screenPoint, 0); }

  RECORD(MousethroughWindow);

 private:
  void onLateUpdate() override;
};

// Stands above all that its camera shows.
class MousethroughCamera final : public Component, public IMousethroughCamera {
 public:
  Ref<MousethroughWindow> window;

  SceneObject* VirtualParent() override { return window ? &window->Object() : nullptr; }

  RECORD(MousethroughCamera);
};

}  // namespace framework::ui
