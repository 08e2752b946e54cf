/*
 * Checks how layout follows the device: telling tablets from phones, overrides by platform,
 * conversion between screen and canvas, and insets for the safe area. The current platform is
 * shared static state, so the fixture resets it after each test.
 */
#include "client/ui/client_ui_test.h"
#include "client/ui/layout/canvas_space.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/layout/safe_area.h"
#include "platform/animation/animator.h"

namespace client::ui {
namespace {

class LayoutPlatformTest : public ClientUiTest {
 protected:
  ~LayoutPlatformTest() override { PlatformUtil::ResetCurrentPlatform(); }
};

TEST_F(LayoutPlatformTest, TheDiagonalTellsTabletsFromPhones) {
  // The diagonal is about 2203 pixels, which makes 5.2 inches at 420 dots per inch and 11 at 200.
  // The last case has 650 pixels, or 6.5 inches, and isn't a tablet yet.
  EXPECT_FALSE(PlatformUtil::IsTabletSized({1080, 1920}, 420));
  EXPECT_TRUE(PlatformUtil::IsTabletSized({1080, 1920}, 200));
  EXPECT_FALSE(PlatformUtil::IsTabletSized({390, 520}, 100));
}

TEST_F(LayoutPlatformTest, AnAdjusterFollowsThePlatformAndFallsBackOnTheTablet) {
  SceneObject& object = Build(R"({"rect": {}, "children": [{"name": "Hint"}],
      "components": [{"type": "PlatformDependentAdjuster", "platforms": {
          "Tablet": {"rect.size": [30, 7], "Hint/active": true},
          "Phone": {"rect.size": [42, 11], "Hint/active": false}}}]})");
  const auto look = [&] { return std::pair(RectOf(object).Size().x, object.Children()[0]->ActiveSelf()); };
  EXPECT_EQ(look(), std::pair(30.0f, true));
  PlatformUtil::SetCurrentPlatform(LayoutPlatform::Phone);
  EXPECT_EQ(look(), std::pair(42.0f, false));
  auto& animator = object.CreateChild("Clip").Add<Animator>();
  animator.Object().Add<PlatformDependentAnimator>();
  EXPECT_EQ(animator.GetInt("Platform"), 2);
  object.SetActive(false);
  // Changed while the object is inactive, so both components have to catch up when it is
  // activated. Desktop has no entry, which is why the tablet's values return.
  PlatformUtil::SetCurrentPlatform(LayoutPlatform::Desktop);
  object.SetActive(true);
  EXPECT_EQ(animator.GetInt("Platform"), 3);
  EXPECT_EQ(look(), std::pair(30.0f, true));
}

TEST_F(LayoutPlatformTest, ATextMayHaveAnotherKeyOnAPhone) {
  SceneObject& object = Build(R"({"rect": {}, "components": [
      {"type": "Label"}, {"type": "RichTextLocalizer", "locKey": "long"},
      {"type": "PlatformDependentAdjuster", "platforms": {
          "Tablet": {"RichTextLocalizer.locKey": "long"}, "Phone": {"RichTextLocalizer.locKey": "short"}}}]})");
  EXPECT_EQ(object.Find<Label>()->Text(), "long");
  PlatformUtil::SetCurrentPlatform(LayoutPlatform::Phone);
  EXPECT_EQ(object.Find<Label>()->Text(), "short");
}

TEST_F(LayoutPlatformTest, RectanglesGoBetweenScreenAndCanvasAndStayWithinBounds) {
  Canvas& canvas = *screen->Find<Canvas>();
  canvas.designSize = {2000, 1200};
  RunFrame();
  // The canvas has 2000 units for 1000 pixels and its origin in the middle, so sizes double and x
  // = 0 becomes -1000.
  const Rect onCanvas = UGUIUtil::ScreenRectToCanvasRect({0, 300, 250, 150}, canvas);
  EXPECT_EQ(onCanvas, Rect(-1000, 0, 500, 300));
  EXPECT_EQ(UGUIUtil::CanvasRectToScreenRect(onCanvas, canvas), ScreenRect(0, 300, 250, 150));
  // The result is a centre: 10 is half the width from the left edge, and a height of 300 doesn't
  // fit into 100, so it is centred at 50.
  EXPECT_EQ(UGUIUtil::PositionRectWithinRect({-10, 500, 20, 300}, {0, 0, 100, 100}), vec2(10, 50));
}

TEST_F(LayoutPlatformTest, APanelKeepsClearOfTheNotchesThatItIsToldTo) {
  SafeAreaTransform& panel = screen->CreateChild("Panel").Add<SafeAreaTransform>();
  const Rect safe{80, 20, 880, 560};
  EXPECT_EQ(panel.AreaWithin(safe, {1000, 600}), safe);
  // Each number says how much of one inset applies. The left one is ignored, and half of the 40 on
  // the right leaves an edge at 980.
  panel.percentages = {0, 1, 0.5f, 1};
  EXPECT_EQ(panel.AreaWithin(safe, {1000, 600}), Rect(0, 20, 980, 560));
}

}  // namespace
}  // namespace client::ui
