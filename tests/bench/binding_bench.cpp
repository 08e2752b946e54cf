#include <benchmark/benchmark.h>

#include <cstdint>
#include <vector>

#include "client/core/data/subscriber.h"
#include "client/core/data/text_data.h"
#include "client/core/data/versioned_view.h"
#include "runtime/loop.h"
#include "runtime/scene.h"

namespace client::core {
namespace {

template <class Binding>
struct Counted final : Binding {
  explicit Counted(std::int64_t& draws) : draws(draws) {}
  void dirtyUpdate() override { ++draws; }
  std::int64_t& draws;
};

// Measures a frame with `bound` renderers, half of them views and half subscribers, each with a model of its own.
// `changed` of these models change before it. `draws` is the number of renderers that ran. A test with the sanitizer
// checks that such a frame allocates nothing.
void FrameWithBoundViews(benchmark::State& state) {
  std::int64_t draws = 0;
  Loop loop(Clock::Kind::Simulated);
  std::vector<BasicName*> names;
  for (int bound = 0; bound < state.range(0); ++bound) {
    SceneObject& object = loop.AllScenes().Active().Create("Row");
    const DataCompositionPtr data = Compose(BasicName("name"));
    names.push_back(&data->GetOne<BasicName>());
    if (bound % 2 == 0) {
      object.Add<Counted<VersionedView<NameLookup>>>(draws).SetModel(names.back());
    } else {
      object.Add<SubscriptionProvider>().SetData(data);
      object.Add<Counted<VersionedSubscriber<NameLookup>>>(draws);
    }
  }
  loop.RunFrame();
  draws = 0;
  for (auto _ : state) {
    for (int changed = 0; changed < state.range(1); ++changed) names[changed]->SetName("other");
    loop.RunFrame();
  }
  state.counters["draws"] = benchmark::Counter(static_cast<double>(draws), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameWithBoundViews)
    ->ArgNames({"bound", "changed"})
    ->Args({0, 0})
    ->Args({2'000, 0})
    ->Args({2'000, 20})
    ->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client::core
