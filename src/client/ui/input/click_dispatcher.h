#pragma once

#include <list>
#include <vector>

#include "client/ui/input/press.h"
#include "runtime/component.h"

// These events are sent by the object on which a press began, and then by each object above it in the hierarchy. The
// events of one press come in this order: DownEvent; for a long press, LongPressStartedEvent and LongPressEndedEvent;
// at the end, either ClickedEvent or UpEvent.

namespace client::ui {

struct DownEvent final : PressEvent {
  DESCRIBED(DownEvent);
};
// Listeners for this event also receive clicks.
struct UpEvent : PressEvent {
  DESCRIBED(UpEvent);
};
struct ClickedEvent final : UpEvent {
  // 2 for a double click.
  int Consecutive = 1;

  DESCRIBED(ClickedEvent);
};
struct LongPressEvent : PressEvent {
  DESCRIBED(LongPressEvent);
};
struct LongPressStartedEvent final : LongPressEvent {
  DESCRIBED(LongPressStartedEvent);
};
// Sent when the pointer has moved too far, or was released.
struct LongPressEndedEvent final : LongPressEvent {
  DESCRIBED(LongPressEndedEvent);
};

// The service that turns the InputManager's presses into the events above. While one finger presses an object, other
// fingers on the same object are ignored. The buttons of the mouse don't affect each other. Times are in seconds.
class ClickDispatcher final : public Component {
 public:
  // A click is shorter than `clickTimeout`, and ends at most `clickSlopInches` from where it began.
  float clickTimeout = 0.25f;
  float clickSlopInches = 0.3f;
  // The next click of a series begins at most this long after the last one, and at most this far from it.
  float clickConsecutiveTimeout = 0.25f;
  float clickConsecutiveSlopInches = 0.3f;
  // A long press lasts longer than `longPressTimeout`, and never gets farther than `longPressSlopInches` from where it
  // began.
  float longPressTimeout = 0.25f;
  float longPressSlopInches = 0.3f;

  bool IsClick(const Press& press) const;

  RECORD(ClickDispatcher);

 private:
  enum class Hold { Short, Long, Sloppy };
  // The current or last press of an object with a certain mouse button, or with a finger.
  struct Tracker {
    Ref<SceneObject> object;
    // The press that is down, or else the last one.
    PressPtr press;
    bool down = true;
    Hold hold = Hold::Short;
    int clicks = 0;
  };

  void onStart() override;
  void onUpdate() override;
  void pressStarted(const PressPtr& press);
  void pressEnded(const PressPtr& press);
  void watchHold(Tracker& tracker) const;
  bool continuesSeries(const Press& last, const Press& next) const;
  Tracker* trackerOf(const Ref<SceneObject>& object, const Press& press);

  std::list<Tracker> trackers;
  std::vector<Subscription> listening;
};

}  // namespace client::ui
