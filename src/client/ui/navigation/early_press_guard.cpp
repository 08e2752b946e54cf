#include "client/ui/navigation/early_press_guard.h"

#include <algorithm>

#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr double secondsToSee = 0.7;
// Nobody reacts faster than this, even to what they have been waiting for.
constexpr double secondsToSeeNext = 0.25;
// What appears later than this after a press doesn't count as its result: by then people press again.
constexpr double secondsToLead = 0.7;
// This is shorter than secondsToSee, because the person knows the control and is looking at it.
constexpr double secondsToSeeChange = 0.5;

}  // namespace

void EarlyPressGuard::Begin() { begin(secondsToSee); }

void EarlyPressGuard::Follow() {
  const double sincePress = Clock::Main().UnscaledTime() - takenAt;
  const bool leads = sincePress < secondsToLead && !inVain;
  begin(leads ? std::max(secondsToSeeNext, slowestDoubleClick - sincePress) : secondsToSee);
  isAwaited = leads;
}

void EarlyPressGuard::begin(double seconds) {
  isAwaited = false;
  cameAt = Clock::Main().UnscaledTime();
  // The frame that first draws it may be slow, and AnimationTime() counts only a part of such a frame.
  seenAt = Clock::Main().AnimationTime() + seconds;
}

void EarlyPressGuard::Change(const Selectable& control) {
  changed = &control;
  changedAt = Clock::Main().UnscaledTime();
  changedIn = Clock::Main().FrameCount();
}

bool EarlyPressGuard::hasJustChanged(const Selectable* control) const {
  if (!control || control != changed.Get()) return false;
  // What was pressed during the frame of the change is handled in the next frame, however long the first one took.
  const bool isUnseen = Clock::Main().FrameCount() <= changedIn + 1;
  return isUnseen || platform::PressStartTime() < changedAt + secondsToSeeChange;
}

bool EarlyPressGuard::Takes(const Selectable* control, double movedAt, bool losesNothing) {
  const double now = Clock::Main().UnscaledTime();
  if (refusedAt == now) return false;  // another caller asks about the same press
  const bool isUnseen = (Clock::Main().AnimationTime() < seenAt && movedAt <= cameAt) ||
                        (hasJustChanged(control) && movedAt <= changedAt);
  // A second press this soon can only be meant for the same control as the first, unless the person has moved the
  // selection in between.
  const bool isRepeated = now - pressedAt < doubleClickTime && control != pressed.Get() && movedAt < pressedAt;
  End();
  if (!isRepeated) pressedAt = now;
  if ((isUnseen && !losesNothing) || isRepeated) {
    refusedAt = now;
    // The person was waiting for this control, so the next press of it counts even if it comes at once.
    if (isAwaited && !isRepeated) pressed = control;
    return false;
  }
  changed = nullptr;
  pressed = control;
  takenAt = now;
  inVain = false;
  return true;
}

bool EarlyPressGuard::HasSettled(const Selectable& control) const { return !hasJustChanged(&control); }

}  // namespace client::ui
