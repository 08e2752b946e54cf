#pragma once

#include "client/core/scene/placement.h"
#include "client/ui/ui.h"
#include "platform/scene/collider.h"

namespace client::ui {

// Keeps the box collider on its object as wide and as high as the object's rectangle.
class RectTransformBoxColliderSync final : public Component {
 public:
  RECORD(RectTransformBoxColliderSync);

 private:
  void onAwake() override;
  void onLateUpdate() override;

  Ref<BoxCollider> collider;
};

// Its object reaches as far as its rectangle.
class RectTransformBounds final : public ComponentBounds {
 public:
  platform::Bounds Bounds() const override;

  RECORD(RectTransformBounds);
};

}  // namespace client::ui
