#pragma once

#include <string>

#include "client/ui/navigation/input_action.h"
#include "platform/ui/event_handlers.h"

namespace platform {
class ScrollView;
}

// Lists that scroll by themselves.

namespace client::ui {

namespace ScrollRectUtil {

// Scrolls smoothly until `item` is in the middle, as far as the content allows. If `seconds` is 0, it jumps there.
Steps<Wait> ScrollTo(Ref<ScrollView> view, Ref<SceneObject> item, float seconds);

}  // namespace ScrollRectUtil

// For a scroll view on the same object, with rows of equal height: when a person has dragged it, it glides to the
// nearest row.
class ScrollRectElementSnap final : public Component, public DragEndHandler {
 public:
  // The distance from one row to the next.
  float stepSize = 0;
  float lerpTime = 0.1f;

  // Returns the position of the nearest row; of two equally near ones, the earlier.
  float FindNearestPoint(float current) const;
  void DragEnded(PointerData& pointer) override;

  RECORD(ScrollRectElementSnap);

 private:
  RoutineHandle gliding;
};

// For a control in a scroll view: when it is selected, the row that it is in is scrolled to the middle.
class QuibContinueAutoScrollOnSelect final : public Component, public SelectHandler {
 public:
  // The input module with which this works. If empty, it works with any.
  std::string limitToInputModuleType = GamepadModule;
  float scrollDurationSecs = 0.2f;

  void Selected(EventData& event) override;

  RECORD(QuibContinueAutoScrollOnSelect);

 private:
  Steps<Wait> scroll();
};

}  // namespace client::ui
