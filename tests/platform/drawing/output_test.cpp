// Tests what frames pass to an output, and what both outputs draw. The graphics card is emulated by the processor, on a
// virtual screen.

#include "platform/drawing/output.h"

#include <SDL.h>
#include <signal.h>
#include <stdlib.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <thread>

#include "platform/drawing/memory_output.h"
#include "platform/drawing/renderer.h"
#include "platform/frame_picture.h"
#include "platform/platform_test.h"
#include "platform/scene/template.h"
#include "platform/scene/world_views.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace platform {
namespace {

constexpr ivec2 windowSize{640, 360};

class OutputTest : public PlatformTest {
 protected:
  // A tilted map that reaches behind the camera, a triangle, and turned, faded and plain things on a canvas.
  OutputTest() {
    Write("table.json", R"({"children": [
      {"position": [0, 2, -3], "rotation": [40, 0, 0], "components": [{"type": "Camera"}]},
      {"name": "Map", "rotation": [90, 20, 0], "components": [{"type": "WorldPicture", "picture": "map", "color": "#ffc0c0"}]},
      {"components": [{"type": "MeshView", "sortingOrder": 1, "materials": [{"color": "#0000ff80"}]}]},
      {"components": [{"type": "Canvas"}], "children": [
        {"rect": {"position": [-500, 0], "size": [400, 400]}, "rotation": [0, 0, 20],
         "components": [{"type": "Image", "picture": "disc", "color": "#ffffff80"}]},
        {"rect": {"position": [500, 0], "size": [300, 300]}, "components": [{"type": "Image", "picture": "disc"}]},
        {"rect": {"position": [0, -400], "size": [900, 120]}, "components": [{"type": "Image", "color": "#00ff0040"}]}]}]})");
    // The first test finds the map by its red: tinted #ffc0c0, the white ground keeps a red of 1
    // and the #a00 lines keep 0.67, both above its limit of 0.5.
    Write("map.svg",
          R"(<svg width="2000" height="2000"><rect width="2000" height="2000" fill="#fff"/>)"
          R"(<path d="M0 0L2000 2000M2000 0L0 2000M1000 0V2000M0 900H2000" stroke="#a00" stroke-width="20"/></svg>)");
    Write("disc.svg",
          R"(<svg width="50" height="50"><circle cx="25" cy="25" r="24" fill="#fc0" fill-opacity="0.8"/></svg>)");
  }

  // The old platform has to go before the new one is built, and assigning alone would build the
  // new one first. Headless frames aren't painted as they run, so tests draw them with their own
  // Renderer or through FramePicture().
  void Open(bool headless) {
    app.reset();
    app = std::make_unique<Platform>(
        Options{.size = windowSize, .headless = headless, .paints = !headless, .content = folder});
    const SceneObject& table = Content::Main().Load<Template>("table")->Instantiate();
    table.FindBelow<MeshView>()->SetShown({.vertices = {{-1, 0, 0}, {0, 1, 0}, {1, 0, 0}}, .parts = {{0, 1, 2}}});
    RunFrame();
  }
};

// Returns the share of pixels in which a color differs by more than an eighth.
double ShareOfDifferences(const SDL_Surface& one, const SDL_Surface& other) {
  // Both pictures must have the same size, since the loops and the divisor go by `one` alone.
  int different = 0;
  for (int y = 0; y < one.h; ++y) {
    for (int x = 0; x < one.w; ++x) {
      const Color a = PixelOf(one, {x, y}), b = PixelOf(other, {x, y});
      // The largest gap of the three channels decides, so a pixel counts once at most. Of 255
      // steps, a gap of 31 (0.122) passes and one of 32 (0.1255) counts.
      different += std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) > 0.125f;
    }
  }
  return static_cast<double>(different) / (one.w * one.h);
}

TEST_F(OutputTest, ALargePictureJoinsTheFramesByItselfAndThenTheyRest) {
  Open(/*headless=*/true);
  MemoryOutput output(nullptr, windowSize);
  Renderer renderer(output);
  const auto mapShows = [&] { return PixelOf(*output.Read(), {10, 10}).r > 0.5f; };
  // Draw() tells whether it painted. The first call paints the scene while the map is still being
  // made, and the calls after it return false until the map can join.
  EXPECT_TRUE(renderer.Draw(windowSize));
  EXPECT_FALSE(mapShows());
  for (int frame = 0; frame < 3000 && !renderer.Draw(windowSize); ++frame)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(mapShows());
  EXPECT_FALSE(renderer.Draw(windowSize));
}

TEST_F(OutputTest, TintingCostsNoWarp) {
  SurfacePtr pixels = CreateSurface({8, 8});
  SDL_FillRect(pixels.get(), nullptr, 0xffffffff);
  const auto texture = std::make_shared<Texture>(std::move(pixels));
  const Rect all{0, 0, 400, 300};
  std::vector<Piece> pieces{{.target = all, .tint = TintOf({}), .texture = texture, .source = {0, 0, 8, 8}}};
  MemoryOutput output(nullptr, all.Size());
  const auto paint = [&] {
    output.Paint(std::array{Layer{&pieces, 1, all}}, std::array{all});
    return PixelOf(*output.Read(), {200, 150});
  };
  EXPECT_EQ(paint(), Color());
  // This change only shows if the picture is warped again.
  SDL_FillRect(texture->pixels.get(), nullptr, 0xff000000);
  // The texture is black by now, so red can only come from the white picture that was warped for
  // the first call.
  pieces[0].tint = TintOf({1, 0, 0});
  EXPECT_EQ(paint(), (Color{1, 0, 0}));
  // Another source area needs a new warp, which reads the black pixels, and those stay black under
  // a red tint.
  pieces[0].source.width = 7;
  EXPECT_EQ(paint(), (Color{0, 0, 0}));
}

// Runs an X server without a monitor for as long as it exists.
class VirtualScreen {
 public:
  // The shell prints its process number and then turns into the server through exec, so that
  // number is the server's own. Xvfb adds its display number once it is ready, so reading both
  // also waits for it. Without Xvfb only the first number arrives.
  VirtualScreen() : server(popen("echo $$; exec Xvfb -displayfd 1 -screen 0 1024x768x24 -noreset 2>/dev/null", "r")) {
    int display = 0;
    running = std::fscanf(server, "%d %d", &process, &display) == 2;
    if (const char* own = getenv("DISPLAY")) before = own;
    setenv("DISPLAY", (":" + std::to_string(display)).c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
  }
  ~VirtualScreen() {
    // pclose() waits until the server has ended, so the signal has to come first.
    if (running) kill(process, SIGTERM);
    pclose(server);
    setenv("DISPLAY", before.c_str(), 1);
    unsetenv("SDL_VIDEODRIVER");
    unsetenv("SDL_RENDER_DRIVER");
  }

  bool running;

 private:
  FILE* server;
  int process = 0;
  std::string before;
};

TEST_F(OutputTest, AWindowShowsTheSameWithAndWithoutAGraphicsCard) {
  const VirtualScreen screen;
  if (!screen.running) GTEST_SKIP() << "Xvfb isn't installed";
#if __has_feature(address_sanitizer)
  // The graphics drivers keep some memory until the program ends.
  const __lsan::ScopedDisabler drivers;
#endif
  Open(/*headless=*/true);
  const SurfacePtr expected = FramePicture();
  for (const char* driver : {"software", "opengl"}) {
    SCOPED_TRACE(driver);
    // SDL reads this when it creates a renderer, so it must be set before Open().
    setenv("SDL_RENDER_DRIVER", driver, 1);
    Open(/*headless=*/false);
    EXPECT_EQ(Window::Main().Graphics().accelerated, driver == std::string("opengl"));
    // Of the 640 * 360 = 230400 pixels, up to 691 may differ.
    EXPECT_LT(ShareOfDifferences(*FramePicture(), *expected), 0.003);

    // The window takes the new height but stays 640 wide. The size may arrive some events later,
    // so the main loop runs until it is there.
    Window::Main().Resize({100, 700}, false);
    EXPECT_TRUE(app->MainLoop().RunUntil([] { return Window::Main().Size() == ivec2(640, 700); }, 10)) << "no narrower";
    EXPECT_EQ(FramePicture()->h, 700);
    // `app` belongs to the fixture and would outlive `screen`, so the window is closed here while
    // its server still runs.
    app.reset();
  }
  EXPECT_THAT(complaints, testing::IsEmpty());
}

}  // namespace
}  // namespace platform
