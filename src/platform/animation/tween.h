#pragma once

#include <functional>

#include "platform/animation/easing.h"
#include "runtime/component.h"
#include "runtime/wait.h"

namespace platform {

// Moves something from one place to another: calls `move` once a frame with how much of the way is behind it, and at
// last with 1. That happens after the updates of the frame and before its late updates, for several in the order in
// which they were started. Without a duration it is there at once.
//
// A tween is a routine like any other, so a component starts it, and it ends with that component's object:
//
//   fading = Start(Tween(0.3, [this](float way) { group->alpha = glm::mix(1.0f, 0.2f, way); }));
//   co_yield fading;       // waits until it is there, or
//   fading.Stop();         // leaves everything where it is by now
//
// The duration is game time, which stands still while the game is paused.
Steps<Wait> Tween(double seconds, std::function<void(float way)> move, Ease ease = Ease::OutQuad);

// The same in time as the player feels it.
Steps<Wait> RealTween(double seconds, std::function<void(float way)> move, Ease ease = Ease::OutQuad);

}  // namespace platform
