/*
 * Builds small scenes in code, runs frames and reads single pixels back to pin down what is drawn,
 * in which order and how often. Tests on RendererTest first start a platform, then put Blocks on a
 * canvas or pictures and meshes before a camera; PixelAt() runs a frame and reads the picture
 * saved of it. A Block counts its own draws, which tells a repeated draw from a kept one. The
 * tests of textures and large pictures do without a platform and ask those classes directly, some
 * with an output that only pretends to be a graphics card.
 */
#include <SDL.h>

#include <chrono>
#include <random>
#include <thread>

#include "platform/drawing/large_picture.h"
#include "platform/drawing/memory_output.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/raster.h"
#include "platform/drawing/texture_store.h"
#include "platform/frame_picture.h"
#include "platform/platform_test.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/world_views.h"
#include "platform/ui/image.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Each channel is 0 or 1, which survives the way through 8 bits unchanged, so tests can compare
// these colors for equality.
constexpr Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, white{1, 1, 1}, black{0, 0, 0};

// Fills its rectangle.
class Block final : public Drawable {
 public:
  explicit Block(Color color = white) : color(color) {}
  // Color, picture and fill are plain fields, so a test that changes one after the block was drawn
  // calls Redraw() as well.
  Color color;
  PicturePtr picture;
  Fill fill;
  // Counts calls of draw(), not frames: a block that is shown again unchanged doesn't raise it.
  int timesDrawn = 0;

 private:
  void draw(Painter& painter) override {
    ++timesDrawn;
    painter.Draw(picture, RectOf(*this).Area(), color, fill);
  }
};

class RendererTest : public PlatformTest {
 protected:
  // A canvas whose units are pixels.
  SceneObject& CreateCanvas(int order = 0) {
    SceneObject& object = Create("Canvas");
    auto& canvas = object.Add<Canvas>();
    // A design size equal to the window's makes the scale 1. The window must exist by now, so the
    // platform has to be started before a canvas is created.
    canvas.designSize = Window::Main().Size();
    canvas.sortingOrder = order;
    return object;
  }
  // `place` is measured from the lower left corner of the parent.
  Block& AddBlock(SceneObject& parent, const Rect& place, Color color) {
    SceneObject& object = parent.CreateChild("Block");
    // Both anchors sit in the parent's lower left corner, so places add up: a child at {40, 40} in
    // a parent at {10, 10} begins at pixel 50, 50.
    RectOf(object).Place({0, 0}, {0, 0}, place.Min(), place.Size());
    return object.Add<Block>(color);
  }
  Camera& CreateCamera(vec3 position, vec3 rotation) {
    SceneObject& object = Create("Camera");
    object.SetTag("MainCamera");
    TransformOf(object).SetPosition(position);
    TransformOf(object).SetRotation(Euler(rotation));
    auto& camera = object.Add<Camera>();
    // Places that nothing covers read as black, which the tests rely on.
    camera.background = black;
    return camera;
  }

  // Runs a frame and reads a pixel, counted from the lower left corner.
  Color PixelAt(vec2 place) {
    // Every call runs a whole frame. To compare several pixels of one frame, keep a FramePicture()
    // and use PixelOf() on it.
    RunFrame();
    return PixelOf(*FramePicture(), place);
  }
};

TEST_F(RendererTest, TheTreeIsTheOrderOfACanvas) {
  Start();
  SceneObject& canvas = CreateCanvas();
  SceneObject& upper = CreateCanvas(1);
  // The red parent covers x 0 to 100, its green child 20 to 80 and the blue sibling 50 to 150. At
  // x 60 all three overlap, so the pixel there shows which was drawn last.
  Block& parent = AddBlock(canvas, {0, 0, 100, 100}, red);
  Block& sibling = AddBlock(canvas, {50, 0, 100, 100}, blue);
  Block& child = AddBlock(parent.Object(), {20, 0, 60, 100}, green);
  EXPECT_EQ(PixelAt({10, 50}), red);
  EXPECT_EQ(PixelAt({30, 50}), green);
  EXPECT_EQ(PixelAt({60, 50}), blue);
  EXPECT_THAT(DrawnOnCanvases(), ElementsAre(&parent, &child, &sibling));

  // As the first child of the canvas, the sibling is now drawn before the parent and its child, so
  // green covers blue.
  sibling.Object().SetSiblingIndex(0);
  EXPECT_EQ(PixelAt({60, 50}), green);
  Block& over = AddBlock(upper, {60, 0, 5, 5}, white);
  EXPECT_EQ(PixelAt({62, 2}), white);
  // The order of the canvases goes before the tree: at -1 the white block is drawn first and
  // vanishes under the others.
  upper.Find<Canvas>()->sortingOrder = -1;
  EXPECT_EQ(PixelAt({62, 2}), green);
  EXPECT_THAT(DrawnOnCanvases(), ElementsAre(&over, &sibling, &parent, &child));
  // Taking away the top block bares the next one, so red and then blue confirm the order listed
  // above.
  child.SetEnabled(false);
  EXPECT_EQ(PixelAt({62, 2}), red);
  parent.Object().SetActive(false);
  EXPECT_EQ(PixelAt({62, 2}), blue);
}

TEST_F(RendererTest, GroupsFadeAndAreasClip) {
  Start();
  SceneObject& canvas = CreateCanvas();
  Block& outer = AddBlock(canvas, {10, 10, 80, 80}, white);
  // Reaches from 50 to 150 in the window, past the right and upper edges of `outer` at 90, so
  // pixel 95 shows whether it is clipped.
  Block& inner = AddBlock(outer.Object(), {40, 40, 100, 100}, red);
  outer.Object().Add<ClipArea>();
  EXPECT_EQ(PixelAt({80, 80}), red);
  EXPECT_EQ(PixelAt({95, 80}), black);
  // The visible area is the clip area as it is, not cut down to the block, which begins only at
  // 50.
  EXPECT_EQ(inner.VisibleArea(), (Rect{10, 10, 80, 80}));
  auto& group = outer.Object().Add<CanvasGroup>();
  group.alpha = 0.5f;
  // White at half strength over black gives 0.5, which 8 bits can only come close to (127 / 255 =
  // 0.498), hence the tolerance.
  EXPECT_NEAR(PixelAt({20, 20}).r, 0.5f, 0.01f);
  // The block leaves the fading of its parent's group and is fully red again.
  inner.Object().Add<CanvasGroup>().ignoreParentGroups = true;
  EXPECT_EQ(PixelAt({80, 80}), red);
}

TEST_F(RendererTest, TheWorldIsSortedByLayerOrderAndDepth) {
  Write("dot.svg", R"(<svg width="100" height="100"><rect width="100" height="100" fill="#fff"/></svg>)");
  Start();
  Camera& camera = CreateCamera({0, 0, -10}, {0, 0, 0});
  const auto create = [&](float z, Color color) -> WorldPicture& {
    SceneObject& object = Create("Dot");
    TransformOf(object).SetPosition({0, 0, z});
    auto& picture = object.Add<WorldPicture>();
    picture.SetShown(app->AllContent().Load<platform::Picture>("dot"));
    picture.SetTint(color);
    return picture;
  };
  // The camera stands at z -10 and looks towards greater z, so this dot is 9 units away and the
  // other one 11. Both lie in the middle of the window, and the one on top colors the pixel.
  WorldPicture& near = create(-1, red);
  WorldPicture& far = create(1, blue);
  EXPECT_EQ(PixelAt({100, 50}), red);
  // The sorting order outweighs the depth, and the sorting layer set next outweighs the order.
  far.sortingOrder = 1;
  EXPECT_EQ(PixelAt({100, 50}), blue);
  near.sortingLayer = 1;
  EXPECT_EQ(PixelAt({100, 50}), red);
  // This layer has nothing to do with sorting: it is the bit that a camera's culling mask tests.
  // With bit 4 cleared the red dot is left out, though it is sorted on top.
  near.Object().Layer = 4;
  camera.cullingMask = ~(1u << 4);
  EXPECT_EQ(PixelAt({100, 50}), blue);
  camera.SetEnabled(false);
  EXPECT_EQ(PixelAt({100, 50}), black);
}

TEST_F(RendererTest, LinesOnATiltedPictureStayStraight) {
  Write("lines.svg", R"(<svg width="1000" height="1000"><rect width="1000" height="1000" fill="#fff"/>)"
                     R"(<path d="M0 0L1000 1000M1000 0L0 1000M500 0V1000" stroke="#f00" stroke-width="16"/></svg>)");
  Start({640, 360});
  const Camera& camera = CreateCamera({0, 0, 0}, {0, 0, 0});
  SceneObject& board = Create("Board");
  TransformOf(board).SetRotation(Euler({90, 0, 0}));
  board.Add<WorldPicture>().SetShown(app->AllContent().Load<platform::Picture>("lines"));

  // The camera looks at the board from the front, and from above with a part of the board behind the camera.
  for (const auto& [position, down] : {std::pair(vec3(0, 5, -7), 35), {vec3(0.3f, 1, -2), 20}}) {
    TransformOf(camera).SetPosition(position);
    TransformOf(camera).SetRotation(Euler({down, 0, 0}));
    // A new size changes all textures.
    app->MainWindow().Resize({app->MainWindow().Size().x + 20, 360}, false);
    RunFrame();
    const SurfacePtr picture = FramePicture();
    int seen = 0;
    // The 1000 pixels of the picture span 10 units, from -5 to 5, so these points run along both
    // diagonals and the middle line, stopping just before the edges.
    for (float t = -4.9f; t < 4.9f; t += 0.02f) {
      for (vec3 point : {vec3(t, t, 0), vec3(t, -t, 0), vec3(0, t, 0)}) {
        const vec3 place = camera.WorldToScreen(TransformOf(board).PointToWorld(point));
        // `place.z` is the distance in front of the camera. Points behind it or nearer than half a
        // unit have no useful place on the screen.
        if (place.z < 0.5f || !Rect{0, 0, 640, 360}.Contains(place)) continue;
        ++seen;
        const Color color = PixelOf(*picture, place);
        EXPECT_GT(color.r - color.g, 0.4f) << place.x << " " << place.y;
      }
    }
    // About 1470 points are tried, and enough of them must be in view, or the loop would pass
    // without checking anything.
    EXPECT_GT(seen, 500);
  }
}

TEST(TextureStoreTest, NoNumbersFillTheMemory) {
  MemoryOutput output(nullptr, {8, 8});
  TextureStore textures(output);
  const PicturePtr picture = Drawing(R"(<svg width="8" height="8"></svg>)");
  // Holding the textures keeps them in use, so the store can't make room by dropping earlier ones.
  std::vector<TexturePtr> shown;
  std::int64_t pixels = 0;
  for (int i = 0; i < 40; ++i) {
    const ivec2 size = shown.emplace_back(textures.Of(picture, {4096, 4096 - i}, 0, /*make=*/true))->size;
    pixels += std::int64_t{size.x} * size.y;
  }
  // At full size the 40 pictures would take about 668 million pixels. The limit is just above four
  // of them, so the store has to hand out smaller ones.
  EXPECT_LT(pixels, 70'000'000);
  // Once nobody holds the textures, a few frames are enough for the store to let go of them, and a
  // picture gets its full size again.
  shown.clear();
  for (int frame = 0; frame < 5; ++frame) textures.BeginFrame(/*patient=*/false);
  EXPECT_EQ(textures.Of(picture, {3000, 3000}, 0, /*make=*/true)->size, ivec2(3000));
}

TEST(LargePictureTest, NobodyWaitsForItAndWhatThereIsStandsIn) {
  LargePicture large(*Drawing(R"(<svg width="3000" height="500"><rect width="3000" height="500"/></svg>)"), 4096);
  // Returns the width of the texture on offer, or 0 if there is none yet. The height is a sixth of
  // the width, as in the picture of 3000 by 500.
  const auto widthFor = [&](float width, bool mayGrow = true) {
    const TexturePtr texture = large.For({width, width / 6}, mayGrow);
    return texture ? texture->size.x : 0;
  };
  // The first question starts the work and comes back with nothing instead of waiting.
  EXPECT_EQ(widthFor(1500), 0);
  large.Collect(/*wait=*/true);
  EXPECT_EQ(widthFor(1500), 1536);
  // A smaller size needs no new work: 384 is a quarter of the 1536 already there.
  EXPECT_EQ(widthFor(400), 384);
  EXPECT_TRUE(large.For({1536, 256}, /*mayGrow=*/true)->opaque) << "no seam between the threads' stripes";
  // Without leave to grow, a larger wish gets the best there is and starts nothing, as UnderWay()
  // confirms.
  EXPECT_EQ(widthFor(9000, /*mayGrow=*/false), 1536);
  EXPECT_FALSE(large.UnderWay());

  // The same wish now starts the larger version, while the old one stands in until it is
  // collected. The result ends at 4096, the limit given to the constructor.
  EXPECT_EQ(widthFor(9000), 1536);
  large.Collect(/*wait=*/true);
  EXPECT_EQ(widthFor(9000), 4096);
  // After growing, the sizes on offer follow from the new one: 2048, half of 4096, instead of the
  // earlier 1536.
  EXPECT_EQ(widthFor(1500), 2048);
  EXPECT_FALSE(large.UnderWay());
}

// A graphics card that takes some frames to hold a texture.
struct SlowOutput final : Output {
  void Paint(std::span<const Layer>, std::span<const Rect>) override {}
  void Present() override {}
  SurfacePtr Read() override { return nullptr; }
  void Resize(ivec2) override {}
  int LargestTexture() const override { return 4096; }
  // Says no three times and yes from the fourth call on.
  bool Prepare(const Texture&) override { return ++asked > 3; }
  int asked = 0;
};

TEST(TextureStoreTest, ALargePictureIsAwaitedUntilTheCardHoldsIt) {
  SlowOutput output;
  TextureStore textures(output);
  const PicturePtr picture = Drawing(R"(<svg width="3000" height="500"><rect width="3000" height="500"/></svg>)");
  TexturePtr shown;
  do {
    textures.BeginFrame(/*patient=*/false);
    // The texture shown so far goes back in, so the store can keep offering it while the wanted
    // one isn't ready.
    shown = textures.OfLarge(picture, {1500, 250}, shown).texture;
    // Two waits follow each other here: until the picture is painted, when `asked` is still 0, and
    // then until Prepare() agrees. The picture must count as awaited through both.
    EXPECT_EQ(textures.AwaitsPicture(), output.asked <= 3);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  } while (textures.AwaitsPicture());
  EXPECT_EQ(shown->size.x, 1536);
}

TEST_F(RendererTest, ACloseUpOfALargePictureIsSharpAndTakesItsTint) {
  // The black line is one unit wide and begins in the very middle, at 1500 of 3000.
  Write("map.svg", R"(<svg width="3000" height="400"><rect width="3000" height="400" fill="#fff"/>)"
                   R"(<rect x="1500" width="1" height="400"/></svg>)");
  Start({400, 300});
  Camera& camera = CreateCamera({0, 0, -30}, {0, 0, 0});
  SceneObject& ground = Create("Map");
  TransformOf(ground).SetRotation(Euler({25, 0, 0}));
  auto& map = ground.Add<WorldPicture>();
  map.SetShown(app->AllContent().Load<platform::Picture>("map"));
  EXPECT_EQ(PixelAt({180, 150}), white);

  // Now a unit of the SVG file is three pixels wide.
  TransformOf(camera).SetPosition({0, 0, -0.866f});
  // The middle of the window is x 200, so the line covers 200 to 203: dark at 201, white at 198
  // and 204. A picture enlarged from a smaller one would smear it over its neighbors.
  EXPECT_LT(PixelAt({201, 150}).r, 0.1f);
  EXPECT_GT(PixelAt({198, 150}).r, 0.9f);
  EXPECT_GT(PixelAt({204, 150}).r, 0.9f);
  map.SetTint(green);
  EXPECT_EQ(PixelAt({198, 150}), green);
  // Moving 0.01 units to the right shifts the picture three pixels to the left. The line now
  // covers 197 to 200 and so the pixel that was green just before.
  TransformOf(camera).SetPosition({0.01f, 0, -0.866f});
  EXPECT_LT(PixelAt({198, 150}).g, 0.1f);
}

TEST_F(RendererTest, FramesThatAreNotPaintedCanStillBePointedAtAndSaved) {
  // Builds the platform by hand instead of with Start(), since painting has to be switched off.
  app = std::make_unique<Platform>(Options{.size = {200, 100}, .headless = true, .paints = false, .content = folder});
  Block& block = AddBlock(CreateCanvas(), {0, 0, 50, 50}, red);
  RunFrame();
  EXPECT_THAT(DrawnOnCanvases(), ElementsAre(&block));
  // The list above comes from the order of the canvas alone, without a draw. Only saving the
  // frame, in PixelAt(), makes the block draw.
  EXPECT_EQ(block.timesDrawn, 0);
  EXPECT_EQ(PixelAt({10, 10}), red);
}

TEST_F(RendererTest, APictureIsDrawnAtTheSizeItIsShown) {
  Write("half.svg", R"(<svg viewBox="0 0 2 1"><rect x="1" width="1" height="1" fill="#fff"/></svg>)");
  // The first crop takes the white right half. The second lies wholly outside the picture and has
  // to count as missing.
  Write(
      "sheet.json",
      R"({"right": {"file": "half.svg", "crop": [1, 0, 1, 1]}, "nowhere": {"file": "half.svg", "crop": [5, 5, 1, 1]}})");
  Start();
  SceneObject& canvas = CreateCanvas();
  Block& block = AddBlock(canvas, {0, 0, 150, 100}, white);
  Content& content = app->AllContent();
  block.picture = content.Load<platform::Picture>("half");
  // At a width of 150 the edge falls exactly between pixels 74 and 75. A picture painted at its
  // own size of 2 by 1 and then enlarged would blur it.
  EXPECT_EQ(PixelAt({74, 50}), black);
  EXPECT_EQ(PixelAt({75, 50}), white);
  block.picture = content.Load<platform::Picture>("right");
  block.Redraw();
  EXPECT_EQ(PixelAt({1, 50}), white);

  // The clock starts at the top and runs clockwise, 0.3 * 360 = 108 degrees. From the middle at
  // 75, 50 the four pixels lie at about 7, 94, 173 and 353 degrees, so only the first two are
  // filled.
  block.fill = {FillKind::Radial, 0.3f};
  block.Redraw();
  RunFrame();
  const SurfacePtr clock = FramePicture();
  EXPECT_EQ(PixelOf(*clock, {80, 90}), white);
  EXPECT_EQ(PixelOf(*clock, {140, 45}), white);
  EXPECT_EQ(PixelOf(*clock, {80, 10}), black);
  EXPECT_EQ(PixelOf(*clock, {70, 90}), black);
  // The last value turns the direction around, so the right half is filled.
  block.fill = {FillKind::Horizontal, 0.5f, true};
  block.Redraw();
  EXPECT_EQ(PixelAt({76, 50}), white);
  EXPECT_EQ(PixelAt({74, 50}), black);

  EXPECT_TRUE(complaints.empty());
  EXPECT_TRUE(content.Load<platform::Picture>("nobody")->Missing());
  // Asking again for the same missing picture must not complain again: the list below has one
  // entry per name.
  EXPECT_TRUE(content.Load<platform::Picture>("nobody")->Missing());
  EXPECT_TRUE(content.Load<platform::Picture>("nowhere")->Missing());
  EXPECT_THAT(complaints, ElementsAre(HasSubstr("\"nobody\""), HasSubstr("\"nowhere\"")));
}

TEST_F(RendererTest, OnlyWhatLooksDifferentIsAskedAgain) {
  Start();
  SceneObject& canvas = CreateCanvas();
  Block& block = AddBlock(canvas, {0, 0, 50, 50}, red);
  for (int frame = 0; frame < 3; ++frame) {
    // Moving the block and hiding it for a frame change where and whether it shows, not how it
    // looks, so what was drawn the first time is used again.
    TransformOf(block).SetLocalPosition({frame, frame, 0});
    block.Object().SetActive(frame != 1);
    RunFrame();
  }
  EXPECT_EQ(block.timesDrawn, 1);
  // A new size does ask the block again, and so does Redraw(): one draw each on top of the first
  // makes three.
  RectOf(block).SetSize({60, 50});
  RunFrame();
  block.Redraw();
  RunFrame();
  EXPECT_EQ(block.timesDrawn, 3);
}

// Only the parts of the window that changed are drawn: whatever happens on the way, the end must look as if it had been
// drawn in one go.
TEST_F(RendererTest, ManySmallChangesLookLikeOneFrame) {
  Write("frame.svg",
        R"(<svg width="30" height="30"><circle cx="15" cy="15" r="14" fill="#8f8" fill-opacity="0.6"/></svg>)");
  // Plays the same changes either with a frame after each or with frames only at the end. Nothing
  // random may depend on `eachFrame`, or the two runs would drift apart.
  const auto play = [&](bool eachFrame) {
    app.reset();
    Start({160, 120});
    CreateCamera({0, 0, -6}, {0, 0, 0});
    SceneObject& canvas = CreateCanvas();
    RunFrame();  // fits the canvas
    // The fixed seed gives both runs the same numbers.
    std::mt19937 random(5);
    const auto number = [&](unsigned below) { return static_cast<float>(random() % below); };
    std::vector<Block*> blocks;
    for (int i = 0; i < 25; ++i) {
      // The blocks are translucent, so a wrong order or an area painted twice changes the color
      // where they overlap.
      Block& block = AddBlock(canvas, {number(140), number(100), 5 + number(40), 5 + number(40)},
                              {number(2), number(2), number(2), 0.7f});
      if (i % 3 == 0) block.picture = app->AllContent().Load<platform::Picture>("frame");
      blocks.push_back(&block);
    }
    for (int step = 0; step < 60; ++step) {
      Block& block = *blocks[random() % blocks.size()];
      switch (random() % 6) {
        case 0:
          TransformOf(block).SetLocalPosition({number(140) - 80, number(100) - 60, 0});
          break;
        case 1:
          block.Object().SetActive(!block.Object().ActiveSelf());
          break;
        case 2:
          // The canvas has exactly these blocks as children, so each index drawn is a valid one.
          block.Object().SetSiblingIndex(random() % blocks.size());
          break;
        case 3:
          RectOf(block).SetSize({5 + number(40), 5 + number(40)});
          break;
        case 4:
          TransformOf(block).SetLocalRotation(Euler({0, 0, number(360)}));
          break;
        default:
          block.color = {number(2), number(2), number(2), 0.5f};
          block.Redraw();
      }
      if (eachFrame) RunFrame();
    }
    // Pictures whose size changed in the last step are sharp one frame later.
    for (int frame = 0; frame < 3; ++frame) RunFrame();
    return FramePicture();
  };
  const SurfacePtr steps = play(true);
  const SurfacePtr once = play(false);
  int different = 0;
  for (int y = 0; y < 120; ++y)
    for (int x = 0; x < 160; ++x) different += PixelOf(*steps, {x, y}) != PixelOf(*once, {x, y});
  // Not one of the 19200 pixels may differ, not even by a rounding step.
  EXPECT_EQ(different, 0);
}

TEST_F(RendererTest, APictureWithoutHolesFadesLikeAnyOther) {
  Start();
  Block& block = AddBlock(CreateCanvas(), {0, 0, 100, 100}, white);
  // The path reaches far beyond the 8 by 8 picture, so every pixel is fully opaque, edges
  // included. Such a picture could be copied without blending, which would be wrong as soon as its
  // group fades.
  block.picture = Drawing(R"(<svg width="8" height="8"><path d="M-9-9H99V99H-9z" fill="#f00"/></svg>)");
  auto& group = block.Object().Add<CanvasGroup>();
  // Goes to half and back, so that both changes between opaque and faded are seen.
  for (const float alpha : {1.0f, 0.5f, 1.0f}) {
    group.alpha = alpha;
    EXPECT_NEAR(PixelAt({50, 50}).r, alpha, 0.01f);
  }
}

TEST_F(RendererTest, ABarThatHasJustBegunIsNotAllBorder) {
  Write("bar.svg", R"(<svg width="60" height="20"><rect width="60" height="20" fill="#f00"/></svg>)");
  // Names no file of its own: the entry adds borders of 20 pixels to the bar picture.
  Write("sheet.json", R"({"bar": {"border": [20, 20, 0, 0]}})");
  Start();
  SceneObject& object = CreateCanvas().CreateChild("Bar");
  RectOf(object).Place({0, 0}, {0, 0}, {0, 0}, {100, 20});
  auto& bar = object.Add<Image>();
  bar.SetShown(Content::Main().Load<Picture>("bar"));
  // Otherwise a bar of a ten thousandth of a pixel would be drawn with borders of a hundred thousand pixels.
  for (const auto& [amount, seen] : {std::pair{1e-6f, black}, {0.01f, red}, {1.0f, red}}) {
    bar.SetFilling({.kind = FillKind::Horizontal, .amount = amount});
    EXPECT_EQ(PixelAt({0, 10}), seen) << amount;
  }
  EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST_F(RendererTest, MeshesLieWhereTheirPointsAre) {
  Start();
  const Camera& camera = CreateCamera({0, 0, -10}, {0, 0, 0});
  const auto seenAt = [&](vec3 point) { return PixelAt(camera.WorldToScreen(point)); };
  auto& mesh = Create("Square").Add<MeshView>();
  // The diagonal from the lower left to the upper right splits the square. The first part is the
  // lower right half and takes the first material, the second the upper left half.
  mesh.SetShown({.vertices = {{1, -3, 0}, {7, -3, 0}, {7, 3, 0}, {1, 3, 0}}, .parts = {{0, 1, 2}, {0, 2, 3}}});
  mesh.SetMaterials({{.color = green}, {.color = blue}});

  // The square lies right of the middle only, so a picture mirrored from left to right would show
  // up here.
  EXPECT_EQ(seenAt({-6, 2, 0}), black);
  EXPECT_EQ(seenAt({6, -2, 0}), green);
  EXPECT_EQ(seenAt({2, 2, 0}), blue);
}

TEST_F(RendererTest, OfASheetOnePictureShowsInItsShade) {
  Start();
  SceneObject& object = CreateCanvas().CreateChild("Image");
  RectOf(object).Place({0, 0}, {0, 0}, {0, 0}, {40, 40});
  auto& image = object.Add<Image>();
  image.SetShown(Drawing(
      R"(<svg width="20" height="10"><path d="M0 0H10V10H0z" fill="#f00"/><path d="M10 0H20V10H10z" fill="#0f0"/></svg>)"));
  // The sheet has two cells side by side, and the image shows one of them over its full 40 pixels.
  image.SetSheet({2, 1});
  EXPECT_EQ(PixelAt({30, 20}), red);
  // Moves the view by half the sheet's width, which is one cell.
  image.SetShaderValue("_UVX", vec4(0.5f, 0, 0, 0));
  EXPECT_EQ(PixelAt({10, 20}), green);
  image.SetShaderValue("_Shade", vec4(0.6f, 0, 0, 0));
  // 0.6 is 153 of 255 steps, so it comes back exactly.
  EXPECT_EQ(PixelAt({10, 20}), Color(0, 0.6f, 0));

  image.SetSheet({1, 1});
  image.SetShaderValue("_Shade", vec4(1));
  // Looks at 4 by 8 spots, 5 pixels apart. The last column is at x 17, so all lie in the left
  // half, which is red: 32 when nothing is dissolved.
  const auto countRed = [&](float gone) {
    image.SetShaderValue("_Dissolver", vec4(gone, 0, 0, 0));
    int found = 0;
    for (int row = 0; row < 8; ++row)
      for (int column = 0; column < 4; ++column) found += PixelAt({2 + column * 5, 2 + row * 5}) == red;
    return found;
  };
  EXPECT_EQ(countRed(0), 32);
  // Only the rough share is fixed, not which spots go first.
  EXPECT_THAT(countRed(0.5f), testing::AllOf(testing::Gt(3), testing::Lt(24)));
  EXPECT_EQ(countRed(1), 0);
}

}  // namespace
}  // namespace platform
