/*
 * Collects the presses of fingers into gestures, and derives turning and pinching from a gesture
 * of two. The InputManager's start and end events are passed on to the known gestures, which fill
 * up, raise OnStarted once complete, and raise OnEnded when a finger leaves. RotateGesture and
 * PinchGesture share one two-finger gesture, and compare its previous positions with the current
 * ones when asked.
 */
#include "client/ui/input/multitouch.h"

#include <algorithm>
#include <cmath>

#include "client/ui/input/input_manager.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"

namespace client::ui {
namespace {

float squared(vec2 vector) { return glm::dot(vector, vector); }

}  // namespace

void Gesture::offer(const PressPtr& press) {
  // A press can be offered twice: if a listener calls GetGesture during a PressStartedEvent, the
  // new gesture takes the press from Presses(), and then the loop in onStart reaches this gesture
  // too.
  if (!press->FingerID || Active() || std::ranges::count(touches, press) > 0) return;
  touches.push_back(press);
  if (Active()) OnStarted.Raise();
}

void Gesture::drop(const PressPtr& press) {
  // Must come before the erase, after which Active() would be false.
  if (Active() && std::ranges::count(touches, press) > 0) OnEnded.Raise(*this);
  std::erase(touches, press);
}

Gesture& MultitouchInputManager::GetGesture(std::size_t fingers) {
  const auto known = std::ranges::find(gestures, fingers, &Gesture::requiredFingers);
  if (known != gestures.end()) return *known;
  // A deque leaves its elements in place when it grows at the end, so references returned earlier
  // stay valid. If enough fingers are already down, OnStarted is raised before the caller can
  // listen, so a caller has to check Active() as well.
  Gesture& gesture = gestures.emplace_back(fingers);
  for (const PressPtr& press : InputManager::Find().Presses()) gesture.offer(press);
  return gesture;
}

void MultitouchInputManager::onStart() {
  const auto tellAll = [this](void (Gesture::*tell)(const PressPtr&)) {
    // Uses an index, because listeners may add gestures.
    return [this, tell](PressEvent& event) {
      for (std::size_t i = 0; i < gestures.size(); ++i) (gestures[i].*tell)(event.press);
    };
  };
  listening = {AddListener<PressStartedEvent>(InputManager::Find(), tellAll(&Gesture::offer)),
               AddListener<PressEndedEvent>(InputManager::Find(), tellAll(&Gesture::drop))};
}

vec2 GestureUtil::GetCenterPoint(const Gesture& gesture) {
  vec2 sum(0);
  for (const PressPtr& touch : gesture.GetTouches()) sum += touch->Current.Position;
  return sum / static_cast<float>(gesture.GetTouches().size());
}

float GestureUtil::GetAngle(vec2 from, vec2 to) {
  // The result of atan2 lies between -180 and 180 degrees. For example, -90 becomes 270 below.
  const float degrees = glm::degrees(std::atan2(to.y - from.y, to.x - from.x));
  return degrees < 0 ? degrees + 360 : degrees;
}

float RotateGesture::Delta() const {
  const Gesture& gesture = Finder::FindOrThrow<MultitouchInputManager>().GetGesture(2);
  if (!gesture.Active()) return 0;
  const Press &one = *gesture.GetTouches()[0], &other = *gesture.GetTouches()[1];
  // Previous minus current makes clockwise positive: a turn from 90 to 80 degrees gives 10.
  return GestureUtil::GetAngle(one.PreviousPosition, other.PreviousPosition) -
         GestureUtil::GetAngle(one.Current.Position, other.Current.Position);
}

const Gesture& PinchGesture::TwoFingerGesture() const {
  return Finder::FindOrThrow<MultitouchInputManager>().GetGesture(2);
}

float PinchGesture::Delta() const {
  const Gesture& gesture = TwoFingerGesture();
  if (!gesture.Active()) return 0;
  const Press &one = *gesture.GetTouches()[0], &other = *gesture.GetTouches()[1];
  // In a window of 800 by 600, fingers that go from 200 to 100 pixels apart give (40000 - 10000) /
  // 1000000 = 0.03. From 300 to 200 pixels, the result is 0.05, although they moved equally far.
  return (squared(one.PreviousPosition - other.PreviousPosition) -
          squared(one.Current.Position - other.Current.Position)) /
         squared(Window::Main().Size());
}

DESCRIBE_RECORD(MultitouchInputManager, void)
DESCRIBE_RECORD(PinchGesture, void)
DESCRIBE_RECORD(RotateGesture, void)

}  // namespace client::ui
