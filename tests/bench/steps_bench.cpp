#include <benchmark/benchmark.h>

#include <memory>

#include "runtime/steps.h"

// Compares a million steps of nested coroutines with a million virtual calls, the least that resumable work could cost.

namespace {

constexpr int million = 1'000'000;

runtime::Steps<int> Count(int to, int depth) {
  if (depth == 0) {
    for (int i = 0; i < to; ++i) co_yield i;
  } else {
    for (int i : Count(to, depth - 1)) co_yield i;
  }
}

void NestedSteps(benchmark::State& state) {
  for (auto _ : state) {
    for (int i : Count(million, static_cast<int>(state.range(0)))) benchmark::DoNotOptimize(i);
  }
}
BENCHMARK(NestedSteps)->ArgName("depth")->DenseRange(0, 2)->Unit(benchmark::kMillisecond);

struct Counter {
  virtual ~Counter() = default;
  virtual int Next() { return value++; }
  int value = 0;
};

void VirtualCalls(benchmark::State& state) {
  auto counter = std::make_unique<Counter>();
  benchmark::DoNotOptimize(counter);
  for (auto _ : state) {
    for (int i = 0; i < million; ++i) benchmark::DoNotOptimize(counter->Next());
  }
}
BENCHMARK(VirtualCalls)->Unit(benchmark::kMillisecond);

}  // namespace
