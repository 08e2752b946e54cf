#include <benchmark/benchmark.h>

#include "runtime/loop.h"
#include "runtime/scene.h"

namespace runtime {
namespace {

constexpr int Million = 1'000'000;

// Ten routines, each inside the one before. The innermost one does the steps.
Steps<Wait> nest(int depth, int steps) {
  if (depth > 0) {
    co_yield nest(depth - 1, steps);
    co_return;
  }
  while (steps-- > 0) co_yield RoutineHandle();
}

void MillionStepsOfNestedRoutines(benchmark::State& state) {
  Loop loop(Clock::Kind::Simulated);
  for (auto _ : state) loop.Start(nullptr, nest(10, Million));
}
BENCHMARK(MillionStepsOfNestedRoutines)->Unit(benchmark::kMillisecond);

// A frame of a large scene in which nothing is due.
void IdleFrame(benchmark::State& state) {
  Loop loop(Clock::Kind::Simulated);
  for (int object = 0; object < 5'000; ++object) {
    Component& component = loop.AllScenes().Active().Create("Object").Add<Component>();
    const auto sleep = []() -> Steps<Wait> { co_yield Seconds{Loop::Forever}; };
    component.Start(sleep());
  }
  loop.RunFrame();
  for (auto _ : state) loop.RunFrame();
}
BENCHMARK(IdleFrame);

void FrameWithAThousandRoutines(benchmark::State& state) {
  Loop loop(Clock::Kind::Simulated);
  const auto run = []() -> Steps<Wait> {
    while (true) co_yield NextFrame{};
  };
  for (int routine = 0; routine < 1'000; ++routine) loop.Start(nullptr, run());
  for (auto _ : state) loop.RunFrame();
}
BENCHMARK(FrameWithAThousandRoutines);

}  // namespace
}  // namespace runtime
