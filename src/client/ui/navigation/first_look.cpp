#include "client/ui/navigation/first_look.h"

#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr double secondsToSee = 0.7;
// The person knows the control, and looks at it already.
constexpr double secondsToSeeChange = 0.5;

}  // namespace

void FirstLook::Begin() {
  cameAt = Clock::Main().UnscaledTime();
  seenAt = cameAt + secondsToSee;
}

void FirstLook::Change(const Selectable& control) {
  changed = &control;
  changedAt = Clock::Main().UnscaledTime();
  changedIn = Clock::Main().FrameCount();
}

bool FirstLook::hasJustChanged(const Selectable* control) const {
  if (!control || control != changed.Get()) return false;
  // However long that frame took, what was pressed in it comes with the next one.
  const bool isUnseen = Clock::Main().FrameCount() <= changedIn + 1;
  return isUnseen || Clock::Main().UnscaledTime() < changedAt + secondsToSeeChange;
}

bool FirstLook::Takes(const Selectable* control, double movedAt, bool losesNothing) {
  const double now = Clock::Main().UnscaledTime();
  if (refusedAt == now) return false;  // several may ask for one press
  const bool isUnseen = (now < seenAt && movedAt <= cameAt) || (hasJustChanged(control) && movedAt <= changedAt);
  // Of quick presses, as of a double click, only the first is meant for what has come since then.
  const bool isRepeated = now - pressedAt < doubleClickTime && control != pressed.Get() && movedAt < pressedAt;
  End();
  if (!isRepeated) pressedAt = now;
  if ((isUnseen && !losesNothing) || isRepeated) {
    refusedAt = now;
    return false;
  }
  changed = nullptr;
  pressed = control;
  return true;
}

bool FirstLook::TakesChanged(const Selectable& control) const { return !hasJustChanged(&control); }

}  // namespace client::ui
