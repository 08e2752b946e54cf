#pragma once

#include "foundation/foundation.h"
#include "runtime/loop.h"

namespace foundation {

// Holds all steps in the background while it is on; each sees a change within a tenth of a second.
inline bool BackgroundPaused = false;

template <class T>
Steps<Wait> StepInBackground(Steps<T> steps, double delay) {
  for (co_yield NextFrame{};; co_yield RealSeconds{delay}) {
    while (BackgroundPaused) co_yield RealSeconds{0.1};
    if (!steps.Step()) co_return;
  }
}

// Does the steps one by one, with a pause of `delay` seconds after each, the first one in the next frame: never inside
// this call. The steps do all of their work themselves: what they hand out is not looked at. An exception is logged and
// ends them. The rules answer for computer players this way. Other steps may wait for the answer.
template <class T>
RoutineHandle RunInBackground(Steps<T> steps, double delay = 0.01) {
  return Loop::Main().Start(nullptr, StepInBackground(std::move(steps), delay));
}

}  // namespace foundation
