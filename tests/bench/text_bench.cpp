// Measures how long it takes to cut a name of 10 kB and add three dots. That may take at most twice as long as
// measuring the whole name once.

#include <benchmark/benchmark.h>

#include <string>

#include "platform/app.h"
#include "platform/ui/text_layout.h"

namespace platform {
namespace {

// Returns a different name each time, because the widths of texts are cached.
std::string longName() {
  static int count = 0;
  std::string name = std::to_string(++count);
  while (name.size() < 10'000) name += "Marmot ";
  return name;
}

void CutALongName(benchmark::State& state) {
  const Platform platform({.headless = true});
  const TextLook look{.font = Content::Main().Load<Font>("fonts/body")};
  for (auto _ : state) {
    const std::string name = longName();
    const TextLayout layout({{.text = name, .look = look}}, look, {.width = 300, .wraps = false, .ellipsis = true});
    benchmark::DoNotOptimize(layout.size);
  }
}
BENCHMARK(CutALongName)->Unit(benchmark::kMicrosecond);

void MeasureALongName(benchmark::State& state) {
  const Platform platform({.headless = true});
  const TextLook look{.font = Content::Main().Load<Font>("fonts/body")};
  for (auto _ : state) benchmark::DoNotOptimize(look.font->Width(longName(), look.size, look.style));
}
BENCHMARK(MeasureALongName)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace platform
