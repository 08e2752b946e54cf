#pragma once

#include "foundation/foundation.h"
#include "runtime/loop.h"

namespace foundation {

// While this is true, all steps started by RunInBackground() are paused. Paused steps check it every tenth of a second.
inline bool BackgroundPaused = false;

template <class T>
Steps<Wait> StepInBackground(Steps<T> steps, double delay) {
  for (co_yield NextFrame{};; co_yield RealSeconds{delay}) {
    while (BackgroundPaused) co_yield RealSeconds{0.1};
    if (!steps.Step()) co_return;
  }
}

// Runs the steps one by one, with a pause of `delay` seconds after each. The first one runs in the next frame, never
// inside this call. The values that the steps yield are ignored. An exception is logged and ends the steps. Computer
// players compute their answers this way. Other steps can yield the returned handle to wait for the end.
template <class T>
RoutineHandle RunInBackground(Steps<T> steps, double delay = 0.01) {
  return Loop::Main().Start(nullptr, StepInBackground(std::move(steps), delay));
}

}  // namespace foundation
