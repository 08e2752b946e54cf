/*
 * Moves a scripted mouse, fingers and keys over sources placed at known coordinates and checks
 * which tooltip is open. The fixture sets the delay to 0.5 seconds, and tests wait a little less
 * or more than that to see both sides of it. Other checks are plain geometry: where a tooltip goes
 * beside its source, and how far a rectangle sticks out of a boundary.
 */
#include "client/ui/layout/canvas_space.h"
#include "client/ui/navigation/client_input_test.h"
#include "client/ui/tooltips/tooltip_activator.h"
#include "client/ui/tooltips/tooltip_positioner.h"
#include "client/ui/validation/validation_resolvers.h"
#include "client/ui/validation/validators.h"
#include "platform/ui/button.h"
#include "platform/ui/toggle.h"

namespace client::ui {
namespace {

class TooltipsTest : public ClientInputTest {
 protected:
  TooltipsTest() {
    tooltips = Lasting("ui/tooltips").Find<TooltipActivator>();
    tooltips->CursorDelay = 0.5f;
  }

  // The source text is spliced into the component list after the HitArea, so it may hold several
  // components parted by commas. A place of {100, 100, 100, 40} has its centre at (150, 120).
  SceneObject& AddSource(std::string name, const Rect& place, const std::string& source) {
    SceneObject& object = Build(R"({"rect": {}, "components": [{"type": "HitArea"}, )" + source + "]}");
    object.SetName(std::move(name));
    RectOf(object).Place({0, 0}, {0, 0}, place.Min(), place.Size());
    return object;
  }
  void PointAt(const SceneObject& object) {
    RunFrame();
    Script().Move(CenterOf(object));
    Play();
  }
  void Finger(int id, vec2 place) {
    Script().Do([=](InputState& input) { input.touches.push_back({id, place}); });
    Play();
  }
  // An empty string means that none is open; otherwise the texts are printed as a list, braces and
  // quotes included.
  std::string Shown() const { return tooltips->Shown() ? testing::PrintToString(TextsBelow(*tooltips->Shown())) : ""; }

  TooltipActivator* tooltips = nullptr;
};

TEST_F(TooltipsTest, OneOpensAfterItsDelayAndFromSourceToSourceTheOldOneGoesFirst) {
  SceneObject& first =
      AddSource("First", {100, 100, 100, 40}, R"({"type": "StringTooltipSource", "tooltipString": "one"})");
  SceneObject& second =
      AddSource("Second", {100, 200, 100, 40}, R"({"type": "StringTooltipSource", "tooltipString": "two"},
                                                  {"type": "TooltipDelayOverride", "cursorDelay": 1})");
  PointAt(first);
  RunFor(0.4);
  EXPECT_EQ(Shown(), "");
  RunFor(0.2);
  EXPECT_EQ(Shown(), R"({ "one" })");
  // Second overrides the delay with 1 second. The old tooltip is gone within two frames; 0.8
  // seconds more are still too few for the new one, and another 0.3 bring it past 1.
  PointAt(second);
  RunFrames(2);
  EXPECT_EQ(Shown(), "");
  RunFor(0.8);
  EXPECT_EQ(Shown(), "");
  RunFor(0.3);
  EXPECT_EQ(Shown(), R"({ "two" })");
  second.DestroyNow();
  RunFrames(2);
  EXPECT_EQ(Shown(), "");
}

TEST_F(TooltipsTest, NothingOpensByItselfUnderAMouseThatHasNotMovedSinceItCame) {
  const auto shownAfterMove = [&](vec2 to) {
    Script().Move(to);
    Play();
    RunFor(0.6);
    return Shown();
  };
  const char* const first = R"({"type": "StringTooltipSource", "tooltipString": "one"})";
  const char* const second = R"({"type": "StringTooltipSource", "tooltipString": "two"})";
  EXPECT_EQ(shownAfterMove({150, 120}), "");
  SceneObject& came = AddSource("Came", {100, 100, 100, 40}, first);
  RunFor(2);
  EXPECT_EQ(Shown(), "");
  // From (150, 120) this is a step of about 3.2, too small to count as a move; the next one goes
  // 12 further along x and does count.
  EXPECT_EQ(shownAfterMove({153, 121}), "") << "a hand that clicks is never quite still";
  EXPECT_EQ(shownAfterMove({165, 120}), R"({ "one" })");

  // Another object covers the source for a while.
  AddSource("Cover", {100, 100, 100, 40}, second);
  RunFor(1);
  EXPECT_EQ(Shown(), "");
  // Last among its siblings, the source lies above the cover again, but the mouse has not moved,
  // so nothing opens.
  came.SetSiblingIndex(came.Parent()->Children().size());
  RunFor(1);
  EXPECT_EQ(Shown(), "");

  // Neighbour begins at x 200. The step from 198 to 202 is only 4 long, yet it leads into another
  // source, and that is enough.
  AddSource("Neighbour", {200, 100, 100, 40}, second);
  EXPECT_EQ(shownAfterMove({198, 120}), R"({ "one" })");
  EXPECT_EQ(shownAfterMove({202, 120}), R"({ "two" })") << "it went there, if only by a little";
}

TEST_F(TooltipsTest, AMouseThatHasLeftTheWindowRestsOnNothing) {
  // The source spans x -50 to 50 with its centre at 0, so at -1 the mouse is still over the source
  // but outside the window.
  PointAt(AddSource("Edge", {-50, 100, 100, 40}, R"({"type": "StringTooltipSource", "tooltipString": "one"})"));
  RunFor(0.6);
  EXPECT_EQ(Shown(), R"({ "one" })");
  Script().Move({-1, 120});
  Play();
  RunFrames(2);
  EXPECT_EQ(Shown(), "");
}

// Despite its name it can turn valid, as the test sets Valid itself. The reason comes from the
// JSON and is the text shown while the button is off.
class NeverValid final : public Component, public ISelectableValidatorWithTooltip {
 public:
  std::string reason;
  std::string DisabledTooltip() const override { return reason; }
  RECORD(NeverValid);
};
DESCRIBE_RECORD(NeverValid, void, MEMBER(reason, "reason"))

TEST_F(TooltipsTest, AButtonThatIsOffTellsWhyAndStaysOff) {
  // The type has to be known before Build meets its name in the JSON.
  components::Register<NeverValid>();
  SceneObject& button = AddSource("Button", {100, 100, 100, 40}, R"({"type": "Button"},
      {"type": "NeverValid", "reason": "Too early."}, {"type": "SelectableValidationResolver"},
      {"type": "SelectableStringTooltipSource", "tooltipString": "Go on."})");
  PointAt(button);
  RunFor(0.6);
  EXPECT_EQ(Shown(), R"({ "Too early." })");
  button.Find<Button>()->SetInteractable(true);
  RunFrames(2);
  EXPECT_FALSE(button.Find<Button>()->Interactable());

  button.Find<NeverValid>()->Valid = true;
  RunFrames(3);
  EXPECT_EQ(Shown(), R"({ "Go on." })");
}

TEST_F(TooltipsTest, AFingerOpensTheOneWhereItWentDown) {
  SceneObject& toggle = AddSource("Toggle", {100, 100, 100, 40}, R"({"type": "Toggle"},
      {"type": "ToggleActiveTooltipSource", "tooltipString": "on", "disabledTooltipString": "off"})");
  RunFrame();
  Finger(1, CenterOf(toggle));
  RunFor(0.6);
  EXPECT_EQ(Shown(), R"({ "off" })");
  Finger(2, {900, 500});
  RunFrames(2);
  EXPECT_EQ(Shown(), "");
}

TEST_F(TooltipsTest, WhileKeysSteerItIsThatOfTheSelectedControl) {
  SceneObject& pointed =
      AddSource("Pointed", {100, 100, 100, 40}, R"({"type": "StringTooltipSource", "tooltipString": "one"})");
  SceneObject& selected = AddSource("Selected", {100, 200, 100, 40},
                                    R"({"type": "Button"}, {"type": "StringTooltipSource", "tooltipString": "two"})");
  PointAt(pointed);
  RunFor(0.6);
  EXPECT_EQ(Shown(), R"({ "one" })");
  TakeGamepad();
  events->Select(&selected);
  RunFrames(2);
  EXPECT_EQ(Shown(), "");
  RunFor(0.6);
  EXPECT_EQ(Shown(), R"({ "two" })");
  Stroke(Key::Return);
  RunFrames(2);
  EXPECT_EQ(Shown(), "") << "it has served its purpose, as after a click";
  // The mouse already rests at the centre of this source, so it must go a little aside for the
  // move to register and take over from the keys.
  Script().Move(CenterOf(pointed) + vec2(5, 0));
  Play();
  RunFor(0.6);
  EXPECT_EQ(Shown(), R"({ "one" })");
}

TEST_F(TooltipsTest, ItsPlaceIsAtTheSideWithRoomAndWithinTheBorders) {
  const auto& positioner = *tooltips->Object().Find<DefaultTooltipPositioner>();
  const auto placeBeside = [&](const Rect& place) {
    SceneObject& source = AddSource("Source", place, R"({"type": "StringTooltipSource"})");
    RunFrame();
    return positioner.GetPosition(*source.Find<StringTooltipSource>(), {200, 60});
  };
  // The expected places fit a tooltip's centre: with a width of 200, x above 300 puts its left
  // edge beyond the source's right edge at 200.
  const vec2 right = placeBeside({100, 300, 100, 40});
  EXPECT_GT(right.x, 300);
  EXPECT_NEAR(right.y, 320, 1);
  EXPECT_LT(placeBeside({850, 300, 100, 40}).x, 750);
  // The source's middle is at y 5, but half the tooltip's height is 30, so 36 keeps its lower edge
  // at 6. In the next check neither side has room, and x 110 keeps the left edge at 10.
  EXPECT_NEAR(placeBeside({100, 0, 100, 10}).y, 36, 1);
  EXPECT_NEAR(placeBeside({50, 300, 900, 40}).x, 110, 1);

  SceneObject& source = AddSource("Source", {100, 300, 100, 40}, R"({"type": "StringTooltipSource"})");
  source.Add<TooltipAbove>();
  RunFrame();
  const vec2 above = positioner.GetPosition(*source.Find<StringTooltipSource>(), {200, 60});
  EXPECT_NEAR(above.x, 150, 1);
  EXPECT_GT(above.y, 370);
}

TEST(CanvasSpaceTest, WhatSticksOutIsToldForEachSide) {
  const ScreenRect boundary{0, 0, 100, 100};
  using UGUIUtil::GetScreenRectOutOfBoundsDimensions;
  EXPECT_EQ(GetScreenRectOutOfBoundsDimensions({20, 20, 30, 30}, boundary, false), vec2(0));
  EXPECT_EQ(GetScreenRectOutOfBoundsDimensions({-10, -5, 30, 30}, boundary, false), vec2(-10, -5));
  // The sign tells the side: negative for the low edge, positive for the high one. Here 90 + 30
  // passes 100 by 20.
  EXPECT_EQ(GetScreenRectOutOfBoundsDimensions({90, 20, 30, 30}, boundary, false), vec2(20, 0));
  // A width of 120 exceeds the boundary by 20. With true as the last argument the excess is halved
  // to 10; with false such a rectangle is refused by throwing.
  EXPECT_EQ(GetScreenRectOutOfBoundsDimensions({0, 0, 120, 30}, boundary, true), vec2(10, 0));
  EXPECT_THROW(GetScreenRectOutOfBoundsDimensions({0, 0, 120, 30}, boundary, false), std::invalid_argument);
}

}  // namespace
}  // namespace client::ui
