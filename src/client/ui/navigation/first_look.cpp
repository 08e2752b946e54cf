#include "client/ui/navigation/first_look.h"

#include <algorithm>

#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr double secondsToSee = 0.7;
// Nobody answers sooner to what they have waited for.
constexpr double secondsToSeeNext = 0.25;
// What comes later than that after a press wasn't waited for: by then people press again.
constexpr double secondsToLead = 0.7;
// The person knows the control, and looks at it already.
constexpr double secondsToSeeChange = 0.5;

}  // namespace

void FirstLook::Begin() { begin(secondsToSee); }

void FirstLook::Follow() {
  const double sincePress = Clock::Main().UnscaledTime() - takenAt;
  const bool leads = sincePress < secondsToLead && !inVain;
  begin(leads ? std::max(secondsToSeeNext, slowestDoubleClick - sincePress) : secondsToSee);
  isAwaited = leads;
}

void FirstLook::begin(double seconds) {
  isAwaited = false;
  cameAt = Clock::Main().UnscaledTime();
  // It is seen only after the frame that draws it, which may be a slow one.
  seenAt = Clock::Main().AnimationTime() + seconds;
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
  return isUnseen || platform::ActsSince() < changedAt + secondsToSeeChange;
}

bool FirstLook::Takes(const Selectable* control, double movedAt, bool losesNothing) {
  const double now = Clock::Main().UnscaledTime();
  if (refusedAt == now) return false;  // several may ask for one press
  const bool isUnseen = (Clock::Main().AnimationTime() < seenAt && movedAt <= cameAt) ||
                        (hasJustChanged(control) && movedAt <= changedAt);
  // Of quick presses, as of a double click, only the first is meant for what has come since then.
  const bool isRepeated = now - pressedAt < doubleClickTime && control != pressed.Get() && movedAt < pressedAt;
  End();
  if (!isRepeated) pressedAt = now;
  if ((isUnseen && !losesNothing) || isRepeated) {
    refusedAt = now;
    // In what somebody has waited for, the next press is meant, however soon it comes.
    if (isAwaited && !isRepeated) pressed = control;
    return false;
  }
  changed = nullptr;
  pressed = control;
  takenAt = now;
  inVain = false;
  return true;
}

bool FirstLook::TakesChanged(const Selectable& control) const { return !hasJustChanged(&control); }

}  // namespace client::ui
