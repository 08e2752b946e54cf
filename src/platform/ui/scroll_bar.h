#pragma once

#include "platform/ui/slider.h"

namespace platform {

// Shows which part of something is in view, and moves it.
class ScrollBar : public Selectable, public DragPrepareHandler, public DragHandler {
 public:
  // Stands in a parent that is as long as the way.
  Ref<SceneObject> handle;
  SlideDirection direction = SlideDirection::BottomToTop;
  SceneEvent<float> OnChanged;

  // Where the visible part lies, from 0 to 1.
  float Value() const { return value; }
  void SetValue(float wanted);
  // How much of all is visible: the length of the handle, from 0 to 1.
  float Size() const { return size; }
  void SetSize(float part);

  // For whoever it belongs to: nobody hears of it.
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
