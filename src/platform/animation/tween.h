#pragma once

#include <functional>
#include <memory>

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

struct TweenSettings {
  Ease ease = Ease::OutQuad;
  bool realTime = false;
  // It moves in the late update, after all other tweens and all animators: for what has to follow those. Whoever waits
  // for it goes on in the frame after its last move.
  bool late = false;
};

// A tween that can be paused, or that comes late. It starts at once and ends with its owner's object, like a routine;
// it goes on when nobody holds it.
//
//   flight = RunningTween(*this, 2, [this](float way) { ... }, {.ease = Ease::InOutCubic, .late = true});
//   co_yield flight.Handle();
class RunningTween {
 public:
  struct Progress;

  RunningTween() = default;  // one that has ended
  RunningTween(Component& owner, double seconds, std::function<void(float way)> move, TweenSettings settings = {});

  // While it is paused nothing is moved and its time doesn't count; whoever waits for it goes on waiting.
  void Pause() const;
  void Resume() const;
  // To wait for it, or to stop it.
  const runtime::RoutineHandle& Handle() const { return routine; }

 private:
  std::shared_ptr<Progress> progress;
  runtime::RoutineHandle routine;
};

}  // namespace platform
