#pragma once

#include "platform/scene/scene_event.h"
#include "platform/ui/alignment.h"
#include "platform/ui/selectable.h"

namespace platform {

// Where the value 0 of a control lies that moves along a line.
VORN_ENUM(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

constexpr Axis AxisOf(SlideDirection direction) {
  return direction == SlideDirection::LeftToRight || direction == SlideDirection::RightToLeft ? Axis::Horizontal
                                                                                              : Axis::Vertical;
}
constexpr bool IsReversed(SlideDirection direction) {
  return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

// A value that is set by dragging a handle.
class Slider : public Selectable, public DragPrepareHandler, public DragHandler {
 public:
  // The bar that is filled as far as the handle; and the handle. Both stand in a parent that is as long as the way.
  Ref<SceneObject> fill;
  Ref<SceneObject> handle;
  SlideDirection direction = SlideDirection::LeftToRight;
  float minValue = 0;
  float maxValue = 1;
  bool wholeNumbers = false;
  SceneEvent<float> OnChanged;

  float Value() const { return value; }
  // Keeps it within the limits, and raises OnChanged when it is another value than before.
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
  // From a file: the limits may not have been read yet.
  void readValue(float wanted) { value = wanted; }
  float allowed(float wanted) const;
  void follow(const PointerData& pointer);
  void show();

  float value = 0;
  float grip = 0;  // from the middle of the handle to where the pointer holds it
};

// The place of a screen point along an object, from 0 to 1 in this direction; none when it can't be told.
std::optional<float> PlaceAlong(const SceneObject& object, SlideDirection direction, vec2 screenPoint);
// Anchors an object between two fractions of its parent, in this direction.
void AnchorAlong(const SceneObject& object, SlideDirection direction, float from, float to);

}  // namespace platform
