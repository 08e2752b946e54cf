#pragma once

#include <functional>

#include "platform/animation/easing.h"
#include "runtime/component.h"
#include "runtime/wait.h"

namespace platform {

// Moves something from one place to another: calls `move` once a frame with the part of the way that is done, and
// finally with 1. The first call comes at once, the others after the updates of a frame and before its late updates;
// several tweens are called in the order in which they were started. If `seconds` is 0, `move` is called only with 1,
// at once.
//
// A tween is a routine, so a component starts it, and it ends if that component's object is destroyed or inactive:
//
//   fading = Start(Tween(0.3, [this](float way) { group->alpha = glm::mix(1.0f, 0.2f, way); }));
//   co_yield fading;       // waits for its end, or
//   fading.Stop();         // leaves everything where it is by now
//
// The duration is game time, which stands still while the game is paused.
Steps<Wait> Tween(double seconds, std::function<void(float way)> move, Ease ease = Ease::OutQuad);

// Like Tween(), but goes on while the game is paused, because its time isn't scaled.
Steps<Wait> RealTween(double seconds, std::function<void(float way)> move, Ease ease = Ease::OutQuad);

}  // namespace platform
