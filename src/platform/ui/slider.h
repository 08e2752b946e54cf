#pragma once

#include "platform/scene/scene_event.h"
#include "platform/ui/alignment.h"
#include "platform/ui/selectable.h"

namespace platform {

// The direction in which the value of a slider or a scroll bar grows.
VORN_ENUM(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

constexpr Axis AxisOf(SlideDirection direction) {
  return direction == SlideDirection::LeftToRight || direction == SlideDirection::RightToLeft ? Axis::Horizontal
                                                                                              : Axis::Vertical;
}
constexpr bool IsReversed(SlideDirection direction) {
  return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

// A control whose value is set by dragging a handle.
class Slider : public Selectable, public DragPrepareHandler, public DragHandler {
 public:
  // The filled part of the slider, from the beginning of its parent to the current value.
  Ref<SceneObject> fill;
  // The handle. It moves along the whole length of its parent.
  Ref<SceneObject> handle;
  SlideDirection direction = SlideDirection::LeftToRight;
  float minValue = 0;
  float maxValue = 1;
  bool wholeNumbers = false;
  SceneEvent<float> OnChanged;

  float Value() const { return value; }
  // Sets the nearest allowed value, and raises OnChanged if it has changed.
  void SetValue(float wanted);
  void SetValueQuietly(float wanted);

  void PointerPressed(PointerData& pointer) override;
  void DragPrepared(PointerData& pointer) override { pointer.useDragThreshold = false; }
  void Dragged(PointerData& pointer) override;
  void Moved(MoveData& move) override;

  RECORD(Slider);

 protected:
  void onStart() override { show(); }

 private:
  // Sets a value from a file unchecked, because the limits may not have been read yet.
  void readValue(float wanted) { value = wanted; }
  float allowed(float wanted) const;
  void follow(const PointerData& pointer);
  void show();

  float value = 0;
  float grip = 0;  // from the middle of the handle to where the pointer holds it
};

// Returns where a point of the screen lies along an object: 0 is the object's beginning in this direction, and 1 its
// end. Returns nullopt if the object has no length, or if its plane isn't visible at this point of the screen.
std::optional<float> PlaceAlong(const SceneObject& object, SlideDirection direction, vec2 screenPoint);
// Anchors an object between two fractions of its parent, in this direction.
void AnchorAlong(const SceneObject& object, SlideDirection direction, float from, float to);

}  // namespace platform
