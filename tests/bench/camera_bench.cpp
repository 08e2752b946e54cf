// Draws a match's table at 1920 by 1080 without a graphics card: the tilted map, 150 pieces with 50 counts, a fanned
// hand and four panels. While the camera pans and zooms close up, no frame may take more than 67 ms, the time of two
// frames at thirty a second.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <string>
#include <vector>

#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/scene/template.h"
#include "platform/scene/world_views.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"

namespace platform {
namespace {

// In degrees: the camera looks down at this angle, and the pieces are turned by the same, so they
// face it squarely.
constexpr vec3 lookingDown{65, 0, 0};

// A headless platform with the whole table in its active scene. The constructor returns only after
// a frame has run and the table is sharp, so loading stays out of what the other benchmarks
// measure.
class Table {
 public:
  // Multiplies before dividing, to stay exact in integers: 1080 lines give 1920 columns, 2160 give
  // 3840.
  explicit Table(int lines) : platform({.size = {lines * 16 / 9, lines}, .headless = true}) {
    eye = &scene.Create("Camera");
    eye->Add<Camera>().fieldOfView = 20;
    TransformOf(*eye).SetRotation(Euler(lookingDown));
    SceneObject& ground = scene.Create("Map");
    TransformOf(ground).SetRotation(Euler({90, 0, 0}));
    map = &ground.Add<WorldPicture>();
    map->SetShown(Content::Main().Load<Picture>("art/maps/Fall"));
    for (int i = 0; i < 150; ++i) addPiece(i);
    addPanelsAndHand();
    Look(vec2(0), 1);
    platform.MainLoop().RunFrame();
    WaitUntilSharp();
  }

  // Saving a picture is only a means to wait for full detail; the file is removed at once.
  void WaitUntilSharp() {
    const auto file = std::filesystem::temp_directory_path() / "vorn_camera_bench.png";
    platform.MainWindow().SavePicture(file);
    std::filesystem::remove(file);
  }

  // Moves the camera back from the point on the ground along its own line of sight, so the point
  // stays in the middle at each zoom. Zoom 2 halves the distance of 30.6 to 15.3.
  void Look(vec2 at, float zoom) {
    TransformOf(*eye).SetPosition(vec3(at.x, 0, at.y) - TransformOf(*eye).Forward() * (30.6f / zoom));
  }

  // Calls `change` before each frame with the time in seconds, at thirty frames a second.
  template <class Change>
  void Measure(benchmark::State& state, Change change) {
    std::vector<double> times;
    for (auto _ : state) {
      const auto start = std::chrono::steady_clock::now();
      // Time is counted in frames, not read from the clock, so a slow machine draws the same views
      // as a fast one: frame 30 is at one second.
      change(static_cast<float>(times.size()) / 30);
      platform.MainLoop().RunFrame();
      times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    // Needs at least one frame. Once sorted, the middle is the median and the last is the longest,
    // the one that the limit applies to.
    std::ranges::sort(times);
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["longest_ms"] = times.back();
  }

  WorldPicture* map;

 private:
  void addPiece(int number) {
    const char* const kinds[] = {"OstrelBryx", "SkerraDynasties", "FenlowAlliance", "VessaCult", "EbblingCompany"};
    SceneObject& piece = scene.Create("Piece");
    // Columns run from -7 to 7. Since 7 and 150 share no factor, each piece gets a depth of its
    // own, from -4.5 to 4.44: piece 16 stands at -6 and 2.22.
    TransformOf(piece).SetPosition(vec3(number % 15 - 7, 0, (number * 7 % 150 - 75) * 0.06));
    TransformOf(piece).SetRotation(Euler(lookingDown));
    TransformOf(piece).SetLocalScale(vec3(0.53f));
    auto& picture = piece.Add<WorldPicture>();
    picture.SetShown(Content::Main().Load<Picture>(std::string("art/warriors/") + kinds[number % 5]));
    picture.sortingOrder = 1;
    // Only multiples of three go on to get a count, which makes 50 of the 150.
    if (number % 3) return;
    SceneObject& count = piece.CreateChild("Count");
    TransformOf(count).SetLocalScale(vec3(0.02f));
    auto& canvas = count.Add<Canvas>();
    canvas.mode = CanvasMode::World;
    // Above the pieces, which have 1.
    canvas.sortingOrder = 2;
    auto& label = count.Add<Label>();
    label.SetText(std::to_string(number % 11));
    label.SetOutline(Color());
  }

  void addPanelsAndHand() {
    SceneObject& canvas = scene.Create("Canvas");
    canvas.Add<Canvas>();
    // The same anchor serves as both corners, so a panel keeps its given size.
    const auto addPanel = [&](vec2 anchor, vec2 position, vec2 size) -> SceneObject& {
      SceneObject& panel = Content::Main().Load<Template>("ui/panel")->Instantiate(&canvas);
      RectOf(panel).Place(anchor, anchor, position, size);
      SceneObject& text = panel.CreateChild("Text");
      RectOf(text).Fill({20, 20, 20, 20});
      text.Add<Label>().SetText("Place a warrior at each recruiter, then draw a card.");
      return panel;
    };
    for (const vec2 corner : {vec2(0, 0), vec2(0, 1), vec2(1, 0), vec2(1, 1)}) addPanel(corner, vec2(0), {380, 280});
    // Seven cards, 200 wide but 140 apart, so neighbours overlap. The outer ones sit lower and
    // lean outwards: card 3 is at 420, -45 and turned by -12 degrees.
    for (int card = -3; card <= 3; ++card)
      TransformOf(addPanel({0.5f, 0}, {card * 140, -card * card * 5}, {200, 280})).Rotate({0, 0, -card * 4});
  }

  // Must be declared before `scene`, whose initializer uses it.
  Platform platform;
  Scene& scene = platform.MainLoop().AllScenes().Active();
  SceneObject* eye;
};

// The two speeds differ, so the path isn't a line walked back and forth.
vec2 strollAt(float time) { return {4 * std::sin(time), 2 * std::sin(0.7f * time)}; }

void PanningCloseUp(benchmark::State& state) {
  Table table(static_cast<int>(state.range()));
  table.Look(vec2(0), 2);
  // Waits for the detail of the close-up, so that only panning is measured.
  table.WaitUntilSharp();
  table.Measure(state, [&](float time) { table.Look(strollAt(time), 2); });
}

// Meanwhile the map is drawn in the detail that the close-up needs.
void PanningAndZooming(benchmark::State& state) {
  Table table(static_cast<int>(state.range()));
  // The zoom starts at 1, reaches 2.5 after about 1.6 seconds and returns, with no waiting for
  // detail in between.
  table.Measure(state, [&](float time) { table.Look(strollAt(time), 1.75f - 0.75f * std::cos(2 * time)); });
}

void TintingTheMap(benchmark::State& state) {
  Table table(static_cast<int>(state.range()));
  // Green swings between 0.6 and 1, so the map's tint changes from frame to frame.
  table.Measure(state, [&](float time) { table.map->SetTint({1, 0.8f + 0.2f * std::sin(9 * time), 0.8f}); });
}

void UntilTheTableIsSharp(benchmark::State& state) {
  // Each round builds the whole table and tears it down again.
  for (auto _ : state) Table table(1080);
}
BENCHMARK(UntilTheTableIsSharp)->Iterations(2)->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);

// The measured processor time is that of all threads.
void asFrames(benchmark::internal::Benchmark* run) {
  // 150 frames are five seconds of movement.
  run->Arg(1080)->Iterations(150)->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);
}
BENCHMARK(PanningCloseUp)->Apply(asFrames);
// Adds a second run with 2160 lines, under the same settings.
BENCHMARK(PanningAndZooming)->Apply(asFrames)->Arg(2160);
BENCHMARK(TintingTheMap)->Apply(asFrames);

}  // namespace
}  // namespace platform
