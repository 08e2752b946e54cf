/*
 * Opens pages of the gallery, plays input from mouse, fingers, keys and gamepad on them, and
 * checks both the drawn frame and the state of the scene objects. Input is queued by Script() and
 * happens in Play(). Positions such as CenterOf(...) are worked out when the input is queued, so
 * the page must have been played into its layout before that.
 */
#include <set>

#include "platform/animation/animator.h"
#include "platform/animation/particles.h"
#include "platform/content/palette.h"
#include "platform/device/device.h"
#include "platform/frame_picture.h"
#include "platform/scene/collider.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "platform/ui/ui_test.h"
#include "runtime/object_path.h"
#include "support/gallery/gallery.h"
#include "support/gallery/gallery_client.h"

namespace platform {
namespace {

// The window has another shape than the pages were designed for.
class GalleryTest : public UiTest {
 protected:
  // Plays a wait after opening, so that objects have their places before a test asks for them.
  void Open(std::string_view page) {
    gallery::OpenGallery(page);
    Script().Wait();
    Play();
  }
  static SceneObject& At(std::string_view path) {
    if (SceneObject* object = runtime::FindObject(path)) return *object;
    throw std::invalid_argument("The page has no " + std::string(path));
  }
  Device device{{.home = folder}};

  static std::string Title() { return At("Stage/Title/Label").Find<Label>()->Text(); }
};

// Expects a complete page. No page has magenta, but the picture that replaces a missing one does.
void ExpectAPage(const SDL_Surface& picture) {
  std::set<std::tuple<float, float, float>> colors;
  int standIns = 0;
  // Samples every third pixel in both directions, about one in nine, which is enough for counting
  // colors.
  for (int y = 0; y < picture.h; y += 3) {
    for (int x = 0; x < picture.w; x += 3) {
      const Color pixel = PixelOf(picture, vec2(x, y));
      colors.emplace(pixel.r, pixel.g, pixel.b);
      standIns += pixel.r > 0.9f && pixel.g < 0.1f && pixel.b > 0.9f;
    }
  }
  // The background has to reach the corner of the window, whatever its shape.
  EXPECT_EQ(PixelOf(picture, {2, 2}), ParseColor("pine"));
  // A page that drew little more than its background would have far fewer colors.
  EXPECT_GT(colors.size(), 500u);
  EXPECT_EQ(standIns, 0);
}

void ExpectTextsFit() {
  const Rect window = Window::Main().SafeArea();
  for (Label* label : Scenes::Main().FindAll<Label>()) {
    // Labels in a scroll view may rightly lie outside the window, and the corners of a world
    // canvas are places in the world that cannot be compared with it.
    if (label->Object().FindAbove<ScrollView>() || CanvasOf(label->Object())->mode == CanvasMode::World) continue;
    // Allows one unit of excess: in a box 100 wide, a text of 100.8 passes and one of 101.2 fails.
    EXPECT_LE(label->RenderedSize().x, RectOf(*label).Size().x + 1) << label->Text();
    EXPECT_LE(label->RenderedSize().y, RectOf(*label).Size().y + 1) << label->Text();
    for (const vec3 corner : RectOf(*label).WorldCorners()) EXPECT_TRUE(window.Contains(corner)) << label->Text();
  }
}

TEST_F(GalleryTest, ItsButtonsLeadThroughAllPagesAndEachIsWhole) {
  Open(gallery::GalleryPages[0].name);
  for (const gallery::GalleryPage& page : gallery::GalleryPages) {
    SCOPED_TRACE(page.name);
    EXPECT_EQ(Title(), page.title);
    ExpectAPage(*FramePicture());
    ExpectTextsFit();
    // The loop never opens a page by name, so the buttons must follow the order of GalleryPages,
    // and the last one must lead back to the first.
    Script().Click(CenterOf(At("Stage/Next"))).Wait(30);
    Play();
  }
  EXPECT_EQ(Title(), gallery::GalleryPages[0].title);
}

TEST_F(GalleryTest, APointerReachesThePiecesBehindAWindow) {
  gallery::RegisterAll();
  const gallery::GalleryPage page{"pointing", "Pointing"};
  // The page is passed as a span over the local `page`, which has to live as long as the gallery
  // may read it.
  gallery::OpenGallery(page.name, {&page, 1});
  Script().Wait(2);
  Play();
  const Label& told = *At("Stage/Told").Find<Label>();
  const Camera& camera = *At("Small Table").Find<Camera>();
  // Aims 0.3 above the pawn's own origin, through the camera of the small table and not the main
  // one.
  Script().Move(camera.WorldToScreen(TransformOf(At("Blue Pawn")).PointToWorld({0, 0.3f, 0}))).Wait(2);
  Play();
  EXPECT_EQ(told.Text(), "The mouse points at Blue Pawn, in Pieces, in Small Table, in Window, in Stage, in Page");
  Script().Click(CenterOf(At("Stage/Told")), InputState::MouseButton::Right).Wait(2);
  Play();
  EXPECT_EQ(told.Text(), "The mouse points at nothing");
  EXPECT_TRUE(At("Stage/Sheet/Toggle").Find<Toggle>()->IsOn());
  Script().Move(CenterOf(At("Stage/Leaf"))).Wait(60);
  Play();
  EXPECT_TRUE(At("Stage/Magnifier/Large").ActiveInHierarchy());
}

TEST_F(GalleryTest, ThingsOfTheWorldKnowTheirPlaces) {
  gallery::RegisterAll();
  const gallery::GalleryPage page{"places", "Places"};
  gallery::OpenGallery(page.name, {&page, 1});
  const auto after = [&](double seconds, std::string_view path) {
    // Counts 60 frames to a second: 0.1 gives 6, 3 gives 180 and 1.2 gives 72. The waits add up,
    // so the checks below happen after about 0.1, 3.1 and 4.3 seconds.
    Script().Wait(static_cast<int>(seconds * 60));
    Play();
    return At(path).ActiveInHierarchy();
  };
  // The comma makes the wait come first, so the object is looked up only when the page has run for
  // a few frames.
  SceneObject& seen = (after(0.1, "Wanderer"), At("Stage/Told/Seen"));
  EXPECT_EQ(At("Stage/Leaps/Text").Find<Label>()->Text(), "It leaps!");
  EXPECT_TRUE(seen.ActiveInHierarchy());
  after(3, "Wanderer");
  EXPECT_FALSE(seen.ActiveInHierarchy()) << "it is beyond the edge";
  EXPECT_EQ(At("Stage/Leaps/Text").Find<Label>()->Text(), "It leaps!");
  after(1.2, "Wanderer");
  EXPECT_EQ(At("Stage/Leaps/Text").Find<Label>()->Text(), "It rests.");
}

TEST_F(GalleryTest, FingersKeysAndGamepadsTurnPagesToo) {
  Open("texts");
  // The titles below rely on the order Looks, Widgets, Texts: two pages back and one forward
  // again.
  Script().Tap(CenterOf(At("Stage/Previous"))).Wait(3);
  Play();
  EXPECT_EQ(Title(), "Widgets");
  Script().Stroke(Key::PageUp).Wait(2);
  Play();
  EXPECT_EQ(Title(), "Looks");
  Script().Press(GamepadButton::Down).Press(GamepadButton::Right).Press(GamepadButton::South).Wait(2);
  Play();
  EXPECT_EQ(Title(), "Widgets");
}

TEST_F(GalleryTest, TheWidgetsCanBeUsed) {
  Open("widgets");
  SceneObject& volume = At("Values/Volume");
  SceneObject& list = At("List/Scroll View");
  Script().Tap(CenterOf(At("Choices/Hints")));
  // The drag goes far enough to the left to take the slider all the way to 0.
  Script().Drag(CenterOf(volume), CenterOf(volume) - vec2(200, 0));
  Script().Click(CenterOf(At("Texts/Name"))).Type("Örn").Stroke(Key::Return);
  // After opening by mouse, two strokes of Down move the value by one; after opening by gamepad,
  // as in the next test, a single Down does.
  Script().Click(CenterOf(At("Values/Language"))).Wait().Stroke(Key::Down).Stroke(Key::Down).Stroke(Key::Return);
  Script().Move(CenterOf(list)).Wheel({0, -1});
  // Read before Play(), while all the input above is still waiting, so it is the value before the
  // change.
  const int language = At("Values/Language").Find<Dropdown>()->Value();
  Play();
  EXPECT_TRUE(At("Choices/Hints").Find<Toggle>()->IsOn());
  EXPECT_EQ(volume.Find<Slider>()->Value(), 0);
  EXPECT_EQ(At("Texts/Name").Find<TextInput>()->Text(), "Örn");
  EXPECT_EQ(At("Values/Language").Find<Dropdown>()->Value(), language + 1);
  EXPECT_LT(list.Find<ScrollView>()->NormalizedPosition().y, 0.9f);
}

TEST_F(GalleryTest, ArrowKeysReachEveryWidgetAndAGamepadUsesThem) {
  Open("widgets");
  EventSystem& system = *EventSystem::Current();
  Script().Stroke(Key::Down);
  Play();
  std::vector<SceneObject*> reached{system.Selected()};
  // Searches outward from the first selection: every object found is tried with all four arrows,
  // and new ones join the end of the list until none appear. It goes by index because push_back
  // may move the elements.
  for (std::size_t i = 0; i < reached.size(); ++i) {
    for (const Key key : {Key::Left, Key::Up, Key::Right, Key::Down}) {
      // The previous arrow may have moved the selection, so each one starts from the same object
      // again.
      system.Select(reached[i]);
      // Selecting a field begins the typing, and Escape ends it.
      if (reached[i]->Find<TextInput>()) Script().Stroke(Key::Escape);
      Script().Stroke(key);
      Play();
      if (std::ranges::count(reached, system.Selected()) == 0) reached.push_back(system.Selected());
    }
  }
  for (Selectable* control : Selectable::All())
    if (control->IsInteractable() && control->navigation.mode != NavigationMode::None)
      EXPECT_EQ(std::ranges::count(reached, &control->Object()), 1) << control->Name();

  const auto use = [&](std::string_view path, std::vector<GamepadButton> buttons) {
    // Selects directly, so each use is independent of where the last one left the selection.
    system.Select(&At(path));
    Script().Wait(20);
    for (const GamepadButton button : buttons) Script().Press(button);
    Play();
  };
  use("Choices/Hints", {GamepadButton::South});
  EXPECT_TRUE(At("Choices/Hints").Find<Toggle>()->IsOn());
  const float volume = At("Values/Volume").Find<Slider>()->Value();
  use("Values/Volume", {GamepadButton::Left});
  EXPECT_LT(At("Values/Volume").Find<Slider>()->Value(), volume);
  const int language = At("Values/Language").Find<Dropdown>()->Value();
  use("Values/Language", {GamepadButton::South, GamepadButton::Down, GamepadButton::South});
  EXPECT_EQ(At("Values/Language").Find<Dropdown>()->Value(), language + 1);
}

TEST_F(GalleryTest, AllPiecesAreInViewAndThatUnderTheMouseRises) {
  // The window is made higher than wide before the page opens, so the camera has to fit the board
  // into an unusual shape.
  Window::Main().Resize({500, 600}, false);
  Open("board");
  const Camera& camera = *Camera::Main();
  const auto pieces = Scenes::Main().FindAll<BoxCollider>();
  // An assertion that ends the test, because pieces[5] is read below.
  ASSERT_EQ(pieces.size(), 100u);
  for (const BoxCollider* piece : pieces) EXPECT_TRUE(camera.Sees({piece->WorldBounds().center}));

  const auto risen = [&] {
    return std::ranges::count_if(pieces, [](const BoxCollider* piece) {
      // The rise is measured on the first child, relative to its piece, so every piece needs a
      // child and its place on the board does not matter.
      return TransformOf(*piece->Object().Children()[0]).LocalPosition().y > 0.1f;
    });
  };
  Script().Move(camera.WorldToScreen(pieces[5]->WorldBounds().center)).Wait(10);
  Play();
  EXPECT_EQ(risen(), 1);
  // Near the corner of the window no piece lies under the mouse, so the raised one has to sink
  // again.
  Script().Move({1, 1}).Wait(10);
  Play();
  EXPECT_EQ(risen(), 0);
}

TEST_F(GalleryTest, ThingsMoveByThemselves) {
  Window::Main().Resize({320, 180}, false);
  Open("motion");
  app->MainLoop().SetFrameRate(10);
  // True if the condition is met before the limit runs out, so a thing that never comes fails the
  // test instead of hanging it.
  const auto comes = [&](auto condition) { return app->MainLoop().RunUntil(condition, 5); };
  const auto noticeShows = [] {
    // Draws a frame and compares one pixel, 8 away from the center of the notice, with the exact
    // palette color.
    return PixelOf(*FramePicture(), CenterOf(At("Notice")) - vec2(0, 8)) == ParseColor("paper");
  };
  // Must be false first, or the same check at the end would not prove that the notice appeared.
  EXPECT_FALSE(noticeShows());
  EXPECT_TRUE(comes([] { return At("Stage/Piece").Find<Particles>()->Count() > 0; })) << "its clip raises the dust";
  EXPECT_TRUE(comes([] { return At("Notice").Find<Animator>()->State() == "Open"; }));
  EXPECT_TRUE(noticeShows());
}

}  // namespace
}  // namespace platform
