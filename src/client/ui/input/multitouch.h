#pragma once

#include <cstddef>
#include <deque>
#include <vector>

#include "client/ui/input/press.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::ui {

// A gesture of a certain number of fingers. New fingers join it until it is complete, and it is active as long as it is
// complete.
class Gesture {
 public:
  explicit Gesture(std::size_t fingers) : requiredFingers(fingers) {}

  bool Active() const { return touches.size() == requiredFingers; }
  // In the order in which they joined.
  const std::vector<PressPtr>& GetTouches() const { return touches; }

  runtime::Event<> OnStarted;
  // Raised when one of the fingers leaves. That finger is still among the touches.
  runtime::Event<const Gesture&> OnEnded;

 private:
  friend class MultitouchInputManager;
  void offer(const PressPtr& press);
  void drop(const PressPtr& press);

  const std::size_t requiredFingers;
  std::vector<PressPtr> touches;
};

// The service that groups the fingers of the InputManager into gestures.
class MultitouchInputManager final : public Component {
 public:
  // Returns the gesture for this number of fingers, always the same one. A new gesture takes the fingers that are
  // already down.
  Gesture& GetGesture(std::size_t fingers);

  RECORD(MultitouchInputManager);

 private:
  void onStart() override;

  std::deque<Gesture> gestures;
  std::vector<Subscription> listening;
};

namespace GestureUtil {

// Returns the center of the gesture's fingers. There must be at least one.
vec2 GetCenterPoint(const Gesture& gesture);
// Returns the direction from `from` to `to` in degrees counterclockwise from the right, from 0 to below 360.
float GetAngle(vec2 from, vec2 to);

}  // namespace GestureUtil

// The service that measures how far two fingers turned since the last frame, in degrees clockwise, or 0 without two
// fingers. Caution: it only subtracts two angles. If the direction from the first finger to the second changes from 1
// degree to 359 degrees, the result is -358 instead of 2.
class RotateGesture final : public Component {
 public:
  float Delta() const;

  RECORD(RotateGesture);
};

// The service that measures how two fingers moved together or apart since the last frame.
class PinchGesture final : public Component {
 public:
  const Gesture& TwoFingerGesture() const;
  // Returns a positive number if the fingers moved together, a negative one if they moved apart, and 0 without two
  // fingers. The number is (a * a - b * b) / (d * d), where `a` is the fingers' distance in the previous frame, `b`
  // their distance now, and `d` the diagonal of the window.
  float Delta() const;

  RECORD(PinchGesture);
};

}  // namespace client::ui
