#pragma once

#include <cstddef>
#include <deque>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/input/input_state.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::ui {

using Touch = InputState::Touch;

// So many fingers on the screen. It takes each new one while it has room, and is active while it is full.
class Gesture {
 public:
  explicit Gesture(std::size_t fingers) : requiredFingers(fingers) {}

  bool Active() const { return touches.size() == requiredFingers; }
  // In the order in which they joined.
  const std::vector<Touch>& GetTouches() const { return touches; }

  runtime::Event<> OnStarted;
  // One of its fingers leaves; it is still among the touches.
  runtime::Event<const Gesture&> OnEnded;

 private:
  friend class MultitouchInputManager;
  void offer(const Touch& touch);
  void follow(const Touch& touch);

  const std::size_t requiredFingers;
  std::vector<Touch> touches;
};

// Groups the fingers on the screen into gestures. A service for the Finder.
class MultitouchInputManager final : public Component {
 public:
  // The same for the same number, as long as the manager lives. A new one takes the fingers that are down.
  Gesture& GetGesture(std::size_t fingers);

  RECORD(MultitouchInputManager);

 private:
  void onUpdate() override;

  std::deque<Gesture> gestures;
};

// What counts as a click or a tap. A service for the Finder.
class ClickConfig final : public Component {
 public:
  // It ends sooner than this after it began, in seconds.
  float clickTimeout = 0.25f;

  RECORD(ClickConfig);
};

// Says which touches the other components of its object care about.
class PressFilter : public Component {
 public:
  virtual bool Matches(const Touch& touch) const = 0;
};

// Whether it has neither left the screen nor been taken away by the system.
inline bool IsDown(const Touch& touch) {
  return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
}

}  // namespace client::ui
