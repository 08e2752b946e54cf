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

// Glides until an item of the content is in the middle, as far as the content allows. Without a duration it is there at
// once.
Steps<Wait> ScrollTo(Ref<ScrollView> view, Ref<SceneObject> item, float seconds);

}  // namespace ScrollRectUtil

// Beside a scroll view whose rows are equally high: once it is let go, it glides to the nearest row.
class ScrollRectElementSnap final : public Component, public DragEndHandler {
 public:
  // From one row to the next.
  float stepSize = 0;
  float lerpTime = 0.1f;

  // Of two that are equally near, the earlier.
  float FindNearestPoint(float current) const;
  void DragEnded(PointerData& pointer) override;

  RECORD(ScrollRectElementSnap);

 private:
  RoutineHandle gliding;
};

// On a control in a scroll view: selecting it brings the row that it is in to the middle.
class QuibContinueAutoScrollOnSelect final : public Component, public SelectHandler {
 public:
  // Empty: any.
  std::string limitToInputModuleType = GamepadModule;
  float scrollDurationSecs = 0.2f;

  void Selected(EventData& event) override;

  RECORD(QuibContinueAutoScrollOnSelect);

 private:
  Steps<Wait> scroll();
};

}  // namespace client::ui
