#include "platform/animation/tween.h"

#include "runtime/clock.h"

namespace platform {
namespace {

using Reading = double (Clock::*)() const;

Steps<Wait> tween(double seconds, std::function<void(float way)> move, Ease ease, Reading time) {
  const Clock& clock = Clock::Main();
  const double start = (clock.*time)();
  for (double passed = 0; passed < seconds; passed = (clock.*time)() - start) {
    move(Eased(ease, static_cast<float>(passed / seconds)));
    co_yield NextFrame{};
  }
  move(1);
}

}  // namespace

Steps<Wait> Tween(double seconds, std::function<void(float way)> move, Ease ease) {
  return tween(seconds, std::move(move), ease, &Clock::Time);
}

Steps<Wait> RealTween(double seconds, std::function<void(float way)> move, Ease ease) {
  return tween(seconds, std::move(move), ease, &Clock::UnscaledTime);
}

}  // namespace platform
