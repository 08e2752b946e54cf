#pragma once

#include <list>
#include <vector>

#include "client/ui/input/press.h"
#include "runtime/component.h"

// The object that a press began on sends these events, and then each object above it. For one press they come in this
// order: down; perhaps the start and the end of a long press; up, or clicked.

namespace client::ui {

struct DownEvent final : PressEvent {
  DESCRIBED(DownEvent);
};
// Who listens to this one hears the clicks, too.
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
// It has moved too far, or gone up.
struct LongPressEndedEvent final : LongPressEvent {
  DESCRIBED(LongPressEndedEvent);
};

// The service that makes these events of the InputManager's presses. An object follows one finger at a time, and each
// button of the mouse by itself. Times are seconds.
class ClickDispatcher final : public Component {
 public:
  // A click ends sooner than this, and no farther from where it began.
  float clickTimeout = 0.25f;
  float clickSlopInches = 0.3f;
  // The next of a series begins no later, and no farther from the last one.
  float clickConsecutiveTimeout = 0.25f;
  float clickConsecutiveSlopInches = 0.3f;
  // A long press is held for longer than this, and has never been farther from where it began.
  float longPressTimeout = 0.25f;
  float longPressSlopInches = 0.3f;

  bool IsClick(const Press& press) const;

  RECORD(ClickDispatcher);

 private:
  enum class Hold { Short, Long, Sloppy };
  // What one button, or the fingers, did to one object lately.
  struct Tracker {
    Ref<SceneObject> object;
    // The one that is down, or the last one.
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
