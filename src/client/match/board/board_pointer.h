#pragma once

#include <optional>
#include <vector>

#include "client/match/match.h"
#include "client/ui/input/press.h"
#include "client/ui/views/entity_view.h"
#include "platform/ui/event_data.h"

namespace client::match {

// The service that tells what the pointer does beside clicking and dragging, which the event system delivers: on which
// view the mouse rests or a finger is held, for the magnifier; and it turns the wheel over the board into a zoom.
class QuibClickAndDrag final : public Component {
 public:
  enum class Gesture { None, TapAndHold, Dragging, Pinch };

  // Seconds without moving: of a finger, and of the mouse.
  float tapAndHoldThreshold = 0.5f;
  float hoverThreshold = 0.5f;
  // A press that has moved further is a drag.
  float minimumDragDistanceInches = 0.1f;

  // For a dialog over the match: nothing is held, and the wheel is not the board's.
  bool disableSelections = false;
  // Off: neither hovering nor the wheel.
  bool doHover = true;

  Gesture CurrentGesture() const { return gesture; }
  // The topmost view under the pointer while the gesture is TapAndHold, on the board or on a panel; else none.
  EntityView* TapAndHoldView() const { return gesture == Gesture::TapAndHold ? held.Get() : nullptr; }
  EntityComponent* TapAndHolding() const { return TapAndHoldView() ? held->Data() : nullptr; }

  RECORD(QuibClickAndDrag);

 private:
  void onUpdate() override;
  void followPress(const Press& press);
  void followMouse(vec2 position);
  bool scroll(vec2 position);
  void hold(vec2 position);
  SceneObject* objectAt(vec2 position);

  Gesture gesture = Gesture::None;
  Ref<EntityView> held;
  bool pressed = false;
  vec2 restingAt{0};
  // None once this rest has been looked at.
  std::optional<double> restingSince;
  std::vector<PointerHit> hits;
};

}  // namespace client::match
