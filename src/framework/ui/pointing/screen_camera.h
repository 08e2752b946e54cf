#pragma once

#include <optional>
#include <vector>

#include "client/core/scene/picking.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::ui {

// Has the camera on its object see the canvases that are drawn over everything, just as they lie on the screen. So what
// looks for things through cameras, as presses do, finds those on canvases as well. Such a camera has no layers to
// draw.
//
// A thing can be pointed at when it has a collider. What lies under a shield or another picture, or is cut off, can't.
class ScreenCamera final : public Component, public IOverrideMouseManager {
 public:
  // How far before the camera the canvases lie.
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

// Lets pointers hit only what stands on some layers, through the camera on its object or another one.
class CustomLayerMouseManagerOverride final : public Component, public IOverrideMouseManager {
 public:
  Ref<Camera> cam;
  std::uint32_t layersToInclude = ~0u;  // a bit for each

  std::vector<RayHit> GetHits(vec2 screenPosition) override;
  std::optional<CameraRaycastHit> GetBestHit(vec2 screenPosition) override;

  RECORD(CustomLayerMouseManagerOverride);
};

}  // namespace framework::ui
