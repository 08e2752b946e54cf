/*
 * Tests when the magnifier opens over a card, where it stands and what closes it. BuildCards()
 * makes a table from JSON, with the components under test spliced in, and gives each card a data
 * object of its own. The tests then move a pointer, hold a finger or select with a gamepad, and
 * let time run. Shown() finds the magnified card by comparing data objects, and Area() measures
 * the magnifier's copy on the screen.
 */
#include "client/ui/navigation/client_input_test.h"
#include "framework/ui/magnifier/controllers.h"
#include "platform/scene/scene_text.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "runtime/object_path.h"

namespace framework::ui {
namespace {

// A row of three cards, over which a magnifier of 150 by 100 pixels opens after half a second.
class MagnifierTest : public ClientInputTest {
 protected:
  MagnifierTest() {
    RegisterFrameworkUi();
    Lasting("framework/pointing");
  }

  // Both parameters are pieces of JSON without a comma at the end. The source is one component of
  // every card, while the controller may be several components of the table, separated by commas.
  void BuildCards(const std::string& source, const std::string& controller) {
    table = &Build(R"({
      "name": "Table", "tag": "FastFind", "rect": {"at": [0, 0], "size": [1000, 600]},
      "components": [)" +
                   controller + R"(],
      "children": [
        )" + card("One", 0, source) +
                   card("Two", 400, source) + card("Three", 900, source) + R"(
        {"name": "Content", "active": false, "components": [
          {"type": "ZarqContentAggregated"}], "children": [
          {"name": "Copy", "components": [{"type": "ZarqContentSimple", "targetTemplate": "ui/panel", "targetScale": 0.25}]}]}
      ]
    })");
    // Each card needs a separate object, because Shown() tells the cards apart by the identity of
    // their data.
    for (const char* name : {"One", "Two", "Three"})
      FindChild(*table, name)->Find<SubscriptionProvider>()->SetData(std::make_shared<DataComposition>());
    RunFrame();
  }
  // The text ends with a comma, so something must follow a card in the list of children. In
  // BuildCards() that is the next card or the content.
  static std::string card(const std::string& name, int x, const std::string& source) {
    return R"({"name": ")" + name + R"(", "rect": {"at": [0, 0], "position": [)" + std::to_string(x) +
           R"(, 200], "size": [100, 200]}, "components": [{"type": "Image"}, {"type": "BoxCollider"},
           {"type": "RectTransformBounds"}, {"type": "SubscriptionProvider"}, )" +
           source + R"(, {"type": "Button"}]},)";
  }
  // The name of the card that is shown, or none.
  std::string Shown() const {
    // While the content has no data, the check of it below keeps a card without data from counting
    // as shown.
    const auto& data = FindChild(*table, "Content")->Find<IZarqContent>()->TargetData();
    for (const auto& card : table->Children())
      if (const auto* provider = card->Find<SubscriptionProvider>(); provider && data && provider->Data() == data)
        return card->Name();
    return "";
  }
  ScreenRect Area() const {
    const SceneObject& copy = *FindChild(*table, "Content/Copy")->Children().front();
    const auto corners = RectOf(copy).WorldCorners();
    return ScreenRect::RectContainingPoints(corners);
  }
  void PointAt(vec2 place) {
    Script().Move(place);
    Play();
  }

  SceneObject* table = nullptr;
};

TEST_F(MagnifierTest, WhatThePointerRestsOnShowsBesideItAndWithinTheScreen) {
  BuildCards(R"({"type": "ZarqProviderSourceMarkup"})", R"(
    {"type": "ZarqMarkupWatcher"},
    {"type": "ZarqControllerSimple", "content": "Content", "screenBordersRect": "."},
    {"type": "ZarqOffsetToAvoidSourceOverlap", "forTouchModeOnly": false})");
  PointAt({50, 300});
  RunFor(0.4);
  // The wait starts again with each new card. The pointer has rested for 0.8 seconds in all by the
  // next check, but only for 0.4 on card Two, and 0.2 more take it past the half second.
  PointAt({450, 300});
  RunFor(0.4);
  EXPECT_EQ(Shown(), "");
  RunFor(0.2);
  EXPECT_EQ(Shown(), "Two");
  // Card Two reaches from 400 to 500, so the magnifier starts exactly at its right edge.
  EXPECT_EQ(Area().Left(), 500);

  PointAt({950, 300});
  RunFor(0.6);
  EXPECT_EQ(Shown(), "Three");
  // To the right of card Three it would reach from 1000 to 1150, beyond the table's width of 1000.
  // It therefore stands on the left and ends at 900, where the card begins.
  EXPECT_EQ(Area().Right(), 900);
  // The copy isn't in the way of what lies under it.
  PointAt(Area().Center());
  EXPECT_EQ(Shown(), "");
}

TEST_F(MagnifierTest, WhatLearnsItsDataLateShowsWithoutAnotherMove) {
  BuildCards(R"({"type": "ZarqProviderSourceMarkup"})", R"(
    {"type": "ZarqMarkupWatcher"}, {"type": "ZarqControllerSimple", "content": "Content"})");
  // This card has no data yet and is not a child of the table. Shown() would not find it, so the
  // test looks at the content directly.
  auto& late = *Build(R"({"rect": {"at": [0, 0], "position": [200, 200], "size": [100, 200]}, "components": [
      {"type": "Image"}, {"type": "BoxCollider"}, {"type": "RectTransformBounds"}, {"type": "SubscriptionProvider"},
      {"type": "ZarqProviderSourceMarkup"}]})")
                    .Find<SubscriptionProvider>();
  const auto& content = *FindChild(*table, "Content")->Find<IZarqContent>();
  RunFrame();
  PointAt({250, 300});
  RunFor(1);
  EXPECT_FALSE(content.Active());
  late.SetData(std::make_shared<DataComposition>());
  // The pointer has not moved since the data came, so the magnifier must notice the change by
  // itself.
  RunFrames(2);
  EXPECT_EQ(content.TargetData(), late.Data());
}

TEST_F(MagnifierTest, AHeldFingerShowsACardAndAHeldButtonDoesNot) {
  BuildCards(R"({"type": "ZarqInputDispatcherCamSpace"})", R"(
    {"type": "ZarqControllerCamSpace", "content": "Content"},
    {"type": "ZarqOffsetPositionByScreenSegment", "offsetsByScreenSegments": [
      {"screenSegmentRect": ".", "offset": [0, 1]}]})");
  const auto touch = [&](vec2 place, TouchPhase phase) {
    // The step runs later, in Play(), so it captures the place and the phase by value.
    Script().Do([=](InputState& input) { input.touches = {{1, place, vec2(0), phase}}; });
    Play();
  };
  int clicks = 0;
  const Subscription listening = FindChild(*table, "Two")->Find<Button>()->OnClick.Listen([&] { ++clicks; });
  touch({450, 300}, TouchPhase::Began);
  RunFor(0.9);
  EXPECT_EQ(Shown(), "Two");
  // The card shows above the finger, as this segment of the screen demands.
  EXPECT_EQ(Area().Center(), vec2(450, 500));
  touch({450, 300}, TouchPhase::Ended);
  RunFrames(2);
  EXPECT_EQ(Shown(), "");
  // The finger went down and up on the same card, which would otherwise count as a click on its
  // button.
  EXPECT_EQ(clicks, 0) << "it was read, not pressed";

  PointAt({50, 300});
  RunFor(0.6);
  EXPECT_EQ(Shown(), "One");
  // A mouse pointer covers nothing, so here the magnifier stays on the middle of the card without
  // an offset.
  EXPECT_EQ(Area().Center(), vec2(50, 300));
  Script().Do([](InputState& input) { input.mouseButtons.Press(InputState::MouseButton::Left); });
  Play();
  // The button stays down for a second, longer than the magnifier takes to open, so this shows
  // that it closes and doesn't come back.
  RunFor(1);
  EXPECT_EQ(Shown(), "");
}

TEST_F(MagnifierTest, TheSelectedCardShowsWhileKeysSteer) {
  BuildCards(R"({"type": "ZarqInputDispatcherCamSpace"})",
             R"({"type": "ZarqControllerCamSpace", "content": "Content"})");
  PointAt({50, 300});
  RunFor(0.6);
  EXPECT_EQ(Shown(), "One");
  TakeGamepad();
  RunFrames(2);
  // The pointer still lies over card One, but it no longer counts once the gamepad has taken over.
  EXPECT_EQ(Shown(), "");
  events->Select(FindChild(*table, "Two"));
  RunFor(0.6);
  EXPECT_EQ(Shown(), "Two");
}

}  // namespace
}  // namespace framework::ui
