#include "platform/animation/tween.h"

#include <optional>
#include <utility>

#include "platform/scene/components.h"
#include "runtime/clock.h"
#include "runtime/scene.h"

namespace platform {

struct RunningTween::Progress {
  Progress(double seconds, std::function<void(float way)> move, TweenSettings settings)
      : seconds(seconds), move(std::move(move)), settings(settings) {}

  double Now() const { return settings.realTime ? Clock::Main().AnimationTime() : Clock::Main().Time(); }

  void Step() {
    if (ended || pausedAt) return;
    const double passed = Now() - start;
    const bool there = passed >= seconds;
    ended = true;  // and so it stays when the move throws
    move(there ? 1 : Eased(settings.ease, static_cast<float>(passed / seconds)));
    ended = there;
  }

  double seconds;
  std::function<void(float way)> move;
  TweenSettings settings;
  double start = 0;
  std::optional<double> pausedAt;
  bool ended = false;
};

namespace {

using Progress = RunningTween::Progress;

// Routines have no turn in the late update, so this takes it for one. It has an object of its own, which leaves the
// owner's as it is.
class LateTween final : public Component, public components::BuiltIn {
 public:
  std::shared_ptr<Progress> progress;
  runtime::RoutineHandle routine;

 private:
  void onLateUpdate() override { routine.Ended() ? Object().Destroy() : progress->Step(); }
};

Steps<Wait> run(std::shared_ptr<Progress> progress) {
  progress->start = progress->Now();
  progress->Step();
  while (!progress->ended) {
    co_yield NextFrame{};
    if (!progress->settings.late) progress->Step();
  }
}

}  // namespace

Steps<Wait> Tween(double seconds, std::function<void(float way)> move, Ease ease) {
  return run(std::make_shared<Progress>(seconds, std::move(move), TweenSettings{.ease = ease}));
}

Steps<Wait> RealTween(double seconds, std::function<void(float way)> move, Ease ease) {
  return run(std::make_shared<Progress>(seconds, std::move(move), TweenSettings{.ease = ease, .realTime = true}));
}

RunningTween::RunningTween(Component& owner, double seconds, std::function<void(float way)> move,
                           TweenSettings settings)
    : progress(std::make_shared<Progress>(seconds, std::move(move), settings)), routine(owner.Start(run(progress))) {
  if (!settings.late || routine.Ended()) return;
  SceneObject& object = Scenes::Main().Active().Create("Late tween");
  Scenes::Main().Persist(object);
  auto& late = object.Add<LateTween>();
  late.progress = progress;
  late.routine = routine;
}

void RunningTween::Pause() const {
  if (progress && !progress->pausedAt) progress->pausedAt = progress->Now();
}

void RunningTween::Resume() const {
  if (!progress || !progress->pausedAt) return;
  progress->start += progress->Now() - *progress->pausedAt;
  progress->pausedAt.reset();
}

}  // namespace platform
