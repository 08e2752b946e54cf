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

// Beside a canvas group that is off: has it on until the end of one frame, so that its controls find their state anew.
class RecycleCanvasGroupNonInteractable final : public Component {
 public:
  void Event_ResetGroupForNonInteractable();

  RECORD(RecycleCanvasGroupNonInteractable);

 private:
  void onDisable() override;
  Steps<Wait> switchOffAgain();

  RoutineHandle recycling;
};

}  // namespace client::ui
