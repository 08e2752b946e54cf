#include "client/ui/navigation/early_press_guard.h"

#include <algorithm>

#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr double secondsToSee = 0.7;
// Nobody reacts faster than this, even to what they have been waiting for.
constexpr double secondsToSeeNext = 0.25;
// What appears within this time after a press counts as its result. The person expects it, so early presses are
// rejected for a shorter time. What appears later counts as unexpected, because the person may have given up waiting
// and pressed again.
constexpr double secondsToLead = 0.7;
// How long presses of a control are rejected after Change(). This is shorter than secondsToSee, because the person
// knows the control and is looking at it.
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
  // The frame that first draws what has appeared may be slow. AnimationTime() counts only a part of such a frame, so
  // the wait isn't over before the person sees anything.
  seenAt = Clock::Main().AnimationTime() + seconds;
}

void EarlyPressGuard::Change(const Selectable& control) {
  changed = &control;
  changedAt = Clock::Main().UnscaledTime();
  changedIn = Clock::Main().FrameCount();
}

bool EarlyPressGuard::hasJustChanged(const Selectable* control) const {
  if (!control || control != changed.Get()) return false;
  // A press during the frame of the change is handled in the next frame. The person can't have seen the change yet. So
  // the press is rejected even if the frame was so slow that `secondsToSeeChange` is already over.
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
    // The person was waiting for this control, so the next press of it isn't rejected as a quick repetition.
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
