#pragma once

#include "platform/ui/slider.h"

namespace platform {

// Shows which part of some content is visible, and lets the user scroll it.
class ScrollBar : public Selectable, public DragPrepareHandler, public DragHandler {
 public:
  // The part that the user drags. It moves along the whole length of its parent.
  Ref<SceneObject> handle;
  SlideDirection direction = SlideDirection::BottomToTop;
  SceneEvent<float> OnChanged;

  // Where the visible part lies, from 0 to 1.
  float Value() const { return value; }
  void SetValue(float wanted);
  // How much of the content is visible, from 0 to 1, as the length of the handle shows.
  float Size() const { return size; }
  void SetSize(float part);

  // Sets value and size without raising OnChanged, for the component that the scroll bar belongs to.
  void Follow(float newValue, float newSize);

  void PointerPressed(PointerData& pointer) override;
  void DragPrepared(PointerData& pointer) override { pointer.useDragThreshold = false; }
  void Dragged(PointerData& pointer) override;
  void Moved(MoveData& move) override;

  RECORD(ScrollBar);

 protected:
  void onStart() override { show(); }

 private:
  void show();
  void setQuietly(float wanted) { value = wanted; }

  float value = 0;
  float size = 0.2f;
  float grip = 0;  // from the start of the handle to where the pointer holds it
};

}  // namespace platform
