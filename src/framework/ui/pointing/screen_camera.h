#pragma once

#include <optional>
#include <vector>

#include "client/core/scene/picking.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::ui {

// Some code looks for objects through cameras, for example to find out what was clicked. This component lets such code
// also find objects on the canvases that are drawn over everything. It belongs on a camera of its own, which it places
// so that each object appears at the same point as on the screen. The camera must not draw any layers.
//
// An object can be clicked if it, or an object above it in the hierarchy, has a collider. It can't be clicked where it
// is clipped, or where something else that receives clicks covers it.
class ScreenCamera final : public Component, public IOverrideMouseManager {
 public:
  // The distance from the camera to the canvases.
  static constexpr float CanvasDepth = 500;

  std::vector<RayHit> GetHits(vec2 screenPosition) override;
  std::optional<CameraRaycastHit> GetBestHit(vec2 screenPosition) override;

  RECORD(ScreenCamera);

 private:
  void onEnable() override;
  void onDisable() override { resizing.reset(); }
  void fit();

  Subscription resizing;
};

// Belongs on a camera's object. Pointers then only hit objects on some layers, as seen through `cam`, which may be the
// same camera or another one.
class CustomLayerMouseManagerOverride final : public Component, public IOverrideMouseManager {
 public:
  Ref<Camera> cam;
  std::uint32_t layersToInclude = ~0u;  // one bit for each layer

  std::vector<RayHit> GetHits(vec2 screenPosition) override;
  std::optional<CameraRaycastHit> GetBestHit(vec2 screenPosition) override;

  RECORD(CustomLayerMouseManagerOverride);
};

}  // namespace framework::ui
