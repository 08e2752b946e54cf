#pragma once

#include <cstddef>
#include <deque>
#include <vector>

#include "client/ui/input/press.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::ui {

// So many fingers on the screen. It takes each new one while it has room, and is active while it is full.
class Gesture {
 public:
  explicit Gesture(std::size_t fingers) : requiredFingers(fingers) {}

  bool Active() const { return touches.size() == requiredFingers; }
  // In the order in which they joined.
  const std::vector<PressPtr>& GetTouches() const { return touches; }

  runtime::Event<> OnStarted;
  // One of its fingers leaves; it is still among the touches.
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
  // The same for the same number, as long as the manager lives. A new one takes the fingers that are down.
  Gesture& GetGesture(std::size_t fingers);

  RECORD(MultitouchInputManager);

 private:
  void onStart() override;

  std::deque<Gesture> gestures;
  std::vector<Subscription> listening;
};

namespace GestureUtil {

// The middle of its fingers; there must be one at least.
vec2 GetCenterPoint(const Gesture& gesture);
// The direction in which `to` lies, in degrees from the right on anticlockwise, below 360.
float GetAngle(vec2 from, vec2 to);

}  // namespace GestureUtil

// The service that tells how far two fingers turned since the last frame, in degrees clockwise. It jumps by 360 where
// they pass the right. 0 without two fingers.
class RotateGesture final : public Component {
 public:
  float Delta() const;

  RECORD(RotateGesture);
};

// The service that tells what two fingers did since the last frame.
class PinchGesture final : public Component {
 public:
  const Gesture& TwoFingerGesture() const;
  // By how much the square of their distance shrank, as a part of the square of the screen's diagonal: positive when
  // they moved together. 0 without two fingers.
  float Delta() const;

  RECORD(PinchGesture);
};

}  // namespace client::ui
