#pragma once

#include <vector>

#include "client/ui/input/press.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

// Events for the beginning and the end of a drag. The pressed object sends them, then each object above it in the
// hierarchy. During the drag, listeners can read the pointer's current position from the event's `press`.

namespace framework::ui {

struct DragEvent : PressEvent {
  DESCRIBED(DragEvent);
};
struct DragStartedEvent final : DragEvent {
  DESCRIBED(DragStartedEvent);
};
struct DragEndedEvent final : DragEvent {
  DESCRIBED(DragEndedEvent);
};

// The service that turns the InputManager's presses, by any mouse button or finger, into drag events. If one press
// already holds an object, a second press can't drag that object, not even after the first one has ended.
class DragDispatcher final : public Component {
 public:
  // How far a press moves before it drags.
  float dragSlopInches = 0.3f;

  float DragSlop() const;  // in pixels

  RECORD(DragDispatcher);

 private:
  struct Held {
    PressPtr press;
    std::vector<Ref<SceneObject>> drags;
    bool dragging = false;
  };

  void onStart() override;
  void onUpdate() override;
  void pressStarted(const PressPtr& press);
  void pressEnded(const PressPtr& press);

  std::vector<Held> presses;
  std::vector<Subscription> listening;
};

}  // namespace framework::ui
