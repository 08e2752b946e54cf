// A name of 10 kB that is cut with three dots, against measuring it once as a whole: at most twice its time.

#include <benchmark/benchmark.h>

#include <string>

#include "platform/app.h"
#include "platform/ui/text_layout.h"

namespace platform {
namespace {

// Another one each time, as the widths of texts are kept.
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
