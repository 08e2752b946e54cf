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

// Uses the rectangle of its object as the object's bounds.
class RectTransformBounds final : public ComponentBounds {
 public:
  platform::Bounds Bounds() const override;

  RECORD(RectTransformBounds);
};

// If the CanvasGroup on its object isn't interactable, Event_ResetGroupForNonInteractable() makes it interactable until
// the end of the frame, so that its controls update their state.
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
