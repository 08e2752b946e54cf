#pragma once

#include <vector>

#include "client/ui/input/press.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

// The object that a press began on sends these events, and then each object above it. In between, whoever listens reads
// from the press where it is.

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

// The service that makes these events of the InputManager's presses, of any button and of fingers. A press drags an
// object when nothing else pressed that as it went down; no other press takes over from it.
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
