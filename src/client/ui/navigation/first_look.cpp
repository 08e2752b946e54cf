#include "client/ui/navigation/first_look.h"

#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

// The second is for whoever goes on tapping, and hasn't looked yet.
constexpr double secondsToSee = 0.7, secondsOfTapping = 3;

}  // namespace

void FirstLook::Begin(bool surprises) {
  cameAt = tappedAt = Clock::Main().UnscaledTime();
  seenAt = cameAt + (surprises ? secondsOfTapping : secondsToSee);
}

bool FirstLook::Takes(const Selectable* control, double movedAt) {
  const double now = Clock::Main().UnscaledTime();
  if (now < seenAt && now - tappedAt < secondsToSee && movedAt <= cameAt) {
    tappedAt = now;
    return false;
  }
  // Of a double press, as of a double click, the second one isn't meant for what has come since the first.
  if (now - pressedAt < doubleClickTime && control != pressed.Get() && movedAt < pressedAt) return false;
  pressed = control;
  pressedAt = now;
  return true;
}

}  // namespace client::ui
