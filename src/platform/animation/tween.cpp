/*
 * Steps a callback along an eased way once a frame, with one coroutine for both tweens, which
 * differ only in the clock they pass.
 */
#include "platform/animation/tween.h"

#include <utility>

#include "runtime/clock.h"

namespace platform {
namespace {

// Takes `move` by value, because the coroutine outlives the call that created it.
Steps<Wait> run(double seconds, std::function<void(float way)> move, Ease ease, double (*now)()) {
  const double start = now();
  for (double passed = 0; passed < seconds; passed = now() - start) {
    move(Eased(ease, static_cast<float>(passed / seconds)));
    co_yield NextFrame{};
  }
  // The loop stops short of the end: with 0.3 seconds, the last pass may be at 0.29.
  move(1);
}

}  // namespace

Steps<Wait> Tween(double seconds, std::function<void(float way)> move, Ease ease) {
  return run(seconds, std::move(move), ease, [] { return Clock::Main().Time(); });
}

Steps<Wait> RealTween(double seconds, std::function<void(float way)> move, Ease ease) {
  return run(seconds, std::move(move), ease, [] { return Clock::Main().AnimationTime(); });
}

}  // namespace platform
