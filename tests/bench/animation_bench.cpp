// What animations cost in a frame, apart from drawing: seven hundred members of a hundred objects move, or don't.

#include <benchmark/benchmark.h>

#include "platform/animation/animator.h"
#include "platform/app.h"
#include "runtime/scene.h"

namespace platform {
namespace {

void runFrames(benchmark::State& state, bool moving) {
  Options options;
  options.headless = true;
  Platform platform(options);
  for (int i = 0; i < 100; ++i) {
    SceneObject& object = platform.MainLoop().AllScenes().Active().Create("Race");
    for (const char* name : {"Linear", "InQuad", "OutQuad", "InOutQuad", "InOutCubic", "OutBack", "Step"})
      object.CreateChild(name).CreateChild("Dot");
    if (moving) object.Add<Animator>().SetController(Content::Main().Load<AnimatorController>("gallery/easings"));
  }
  for (auto _ : state) {
    platform.MainLoop().Time().Advance(1.0 / 60);
    platform.MainLoop().RunFrame();
  }
}

void SevenHundredMembersMove(benchmark::State& state) { runFrames(state, true); }
BENCHMARK(SevenHundredMembersMove)->Unit(benchmark::kMicrosecond);

void TheyStandStill(benchmark::State& state) { runFrames(state, false); }
BENCHMARK(TheyStandStill)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace platform
