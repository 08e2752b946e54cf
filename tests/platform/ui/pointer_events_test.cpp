/*
 * Plays scripted mouse and finger input against a small scene and checks which handlers hear of
 * it, and in which order. The handlers append entries such as "Card pressed" to one shared story;
 * a test fills the script, Play() runs it, and Take() hands over what was told and leaves the
 * story empty for the next step. Later tests ask what a ray from the pointer hits and how an input
 * module is switched on and off.
 */
#include "platform/ui/pointer_events.h"

#include <SDL.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "platform/scene/camera.h"
#include "platform/scene/collider.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_test.h"

// Replaces the function of SDL that reports the resolution of the screen, which fails without a real one.
static float dotsPerInch = 0;
int SDL_GetDisplayDPI(int, float* diagonal, float*, float*) {
  *diagonal = dotsPerInch;
  // A resolution of 0 makes the call fail, as SDL reports failure with a negative result.
  return dotsPerInch > 0 ? 0 : -1;
}

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Story = std::vector<std::string>;

// The word brings its own space, because the two parts are joined as they are: "Card" and "
// pressed" give "Card pressed". A class that uses this needs a member `story` that points to the
// list.
#define TELLS(Method, Data, word) \
  void Method(Data&) override { story->push_back(Name() + word); }

// Records pointer events. Only subclasses handle clicks and drags, because not every component may take these.
class Witness : public Component, public EnterHandler, public ExitHandler, public PressHandler, public ReleaseHandler {
 public:
  // Keeps only a pointer, so that all objects write into one list and their order shows. The story
  // must outlive the component.
  explicit Witness(Story& story) : story(&story) {}
  TELLS(PointerEntered, PointerData, " entered")
  TELLS(PointerExited, PointerData, " exited")
  TELLS(PointerPressed, PointerData, " pressed")
  TELLS(PointerReleased, PointerData, " released")
  Story* story;
};
class Clickable final : public Witness, public ClickHandler {
 public:
  using Witness::Witness;
  // The count tells a single click, "Card clicked 1", from the second of a double click, "Card
  // clicked 2".
  void Clicked(PointerData& pointer) override {
    story->push_back(Name() + " clicked " + std::to_string(pointer.clickCount));
  }
};
// Is no Witness, so the list tells of drags alone. A test that wants to hear "List entered" has to
// add a Witness to it.
class Draggable final : public Component,
                        public DragPrepareHandler,
                        public DragBeginHandler,
                        public DragHandler,
                        public DragEndHandler {
 public:
  explicit Draggable(Story& story) : story(&story) {}
  TELLS(DragPrepared, PointerData, " may be dragged")
  TELLS(DragBegan, PointerData, " drag began")
  TELLS(Dragged, PointerData, " dragged")
  TELLS(DragEnded, PointerData, " drag ended")
  Story* story;
};
class DropPlace final : public Component, public DropHandler {
 public:
  explicit DropPlace(Story& story) : story(&story) {}
  TELLS(Dropped, PointerData, " got something")
  Story* story;
};

class PointerEventsTest : public UiTest {
 protected:
  // A list that can be dragged, with a card in it that can be clicked; and a place beside it.
  explicit PointerEventsTest(bool headless = true) : UiTest(headless) {
    // Rectangles count from the parent: the card begins at 100 + 50 = 150 and ends at 250 in both
    // directions, so its centre is 200, 200. The distances in the tests below rely on this.
    list = &Add("List", {100, 100, 300, 300});
    list->Add<Image>();
    list->Add<Draggable>(story);
    card = &Add("Card", {50, 50, 100, 100}, list);
    card->Add<Image>();
    card->Add<Clickable>(story);
    place = &Add("Place", {600, 100, 200, 200});
    place->Add<Image>();
    place->Add<DropPlace>(story);
    RunFrame();
  }
  Story Take() { return std::exchange(story, {}); }

  Story story;
  SceneObject* list;
  SceneObject* card;
  SceneObject* place;
};

TEST_F(PointerEventsTest, AClickWithTheMouse) {
  Script().Click(CenterOf(*card));
  Play();
  // The card takes no drags itself, so its parent is the one prepared for a drag. After the click
  // the mouse leaves the card and enters it again, while the finger in the next test only leaves.
  EXPECT_THAT(Take(), ElementsAre("Card entered", "Card pressed", "List may be dragged", "Card released",
                                  "Card clicked 1", "Card exited", "Card entered"));
}

TEST_F(PointerEventsTest, ATapComesAndGoes) {
  Script().Tap(CenterOf(*card));
  Play();
  EXPECT_THAT(Take(), ElementsAre("Card entered", "Card pressed", "List may be dragged", "Card released",
                                  "Card clicked 1", "Card exited"));
}

TEST_F(PointerEventsTest, ADragTakesTheClickAway) {
  Script().Drag(CenterOf(*card), CenterOf(*place), 2);
  Play();
  // The beginning of the drag takes the press away from the card: it is released before the list
  // hears of the first movement, and no click follows. The place gets its drop before the list
  // learns that the drag has ended.
  EXPECT_THAT(Take(),
              ElementsAre("Card entered", "Card pressed", "List may be dragged", "Card exited", "List drag began",
                          "Card released", "List dragged", "List dragged", "Place got something", "List drag ended"));
}

TEST_F(PointerEventsTest, ADragThatASlowFrameHoldsIsNoClick) {
  // The way ends at 240, still on the card, whose edge is at 250. So it is the distance that
  // prevents the click, not that the pointer left the card.
  const vec2 from = CenterOf(*card), to = from + vec2(40, 0);
  Script().Do([=](InputState& input) { input.touches.push_back({.position = from}); });
  // Movement and release come in the same step, so the finger is never seen at its new position
  // while it is still down.
  Script().Do([=](InputState& input) {
    input.touches[0].position = to;
    input.touches[0].phase = TouchPhase::Ended;
  });
  // Being a constant, it can be used by the lambdas that capture nothing.
  constexpr auto left = InputState::MouseButton::Left;
  Script().Move(from).Do([](InputState& input) { input.mouseButtons.Press(left); });
  Script().Do([=](InputState& input) {
    input.mouse = to;
    input.mouseButtons.Release(left);
  });
  Play();
  EXPECT_THAT(Take(), testing::Not(testing::Contains("Card clicked 1")));
}

TEST_F(PointerEventsTest, ASlowFrameMayHoldADrag) {
  const vec2 from = CenterOf(*card), to = CenterOf(*place);
  Script().Do([=](InputState& input) { input.touches.push_back({.position = from}); });
  Script().Do([=](InputState& input) {
    input.touches[0].position = to;
    input.touches[0].phase = TouchPhase::Ended;
  });
  Play();
  // Asks only that these three are told; their order and other entries don't matter.
  const auto isDragged = testing::IsSupersetOf({"List dragged", "Place got something", "List drag ended"});
  EXPECT_THAT(Take(), isDragged);
  constexpr auto left = InputState::MouseButton::Left;
  const auto drag = [&](vec2 end) {
    Script().Move(from).Do([](InputState& input) { input.mouseButtons.Press(left); });
    Script().Do([=](InputState& input) {
      input.mouse = end;
      input.mouseButtons.Release(left);
    });
    Play();
    return Take();
  };
  EXPECT_THAT(drag(to), isDragged);
  // The position -1, -1 lies outside the window. A jump there together with the release counts as
  // no drag, unlike the same jump to the place.
  EXPECT_THAT(drag(vec2(-1)), testing::Not(testing::Contains("List dragged"))) << "Another window came in front";
}

// A component that gets both events can tell a click from a drag.
TEST_F(PointerEventsTest, WhatIsDraggedItselfIsClickedToo) {
  card->Add<Draggable>(story);
  // Here the pressed card is also the one that is dragged, so the drag doesn't take its click away
  // as a drag of the list would.
  Script().Drag(CenterOf(*card), CenterOf(*card) + vec2(15, 0), 3);
  Play();
  EXPECT_THAT(Take(), testing::IsSupersetOf({"Card drag began", "Card clicked 1", "Card drag ended"}));
}

TEST_F(PointerEventsTest, WhoeverHasDraggedMeansWhatLiesThereByThen) {
  // Covers the same square as the card and lies in front of it once it is active.
  SceneObject& next = Add("Next", {50, 50, 100, 100}, list);
  next.Add<Image>();
  next.Add<Clickable>(story);
  next.SetActive(false);
  Script().Drag(CenterOf(*card), CenterOf(*card) + vec2(0, 80), 6);
  Play();
  next.SetActive(true);
  // The click comes soon after the drag, yet it goes to what lies there now. After a quick click
  // instead of a drag, the next press would not reach a newcomer.
  Script().Click(CenterOf(*card));
  Play();
  EXPECT_THAT(Take(), testing::Contains("Next clicked 1"));
}

TEST_F(PointerEventsTest, WhatHasComeDuringALongPressIsMeantByTheNextOne) {
  SceneObject& next = Add("Next", {50, 50, 100, 100}, list);
  next.Add<Image>();
  next.Add<Clickable>(story);
  next.SetActive(false);
  constexpr auto left = InputState::MouseButton::Left;
  Script().Move(CenterOf(*card)).Do([](InputState& state) { state.mouseButtons.Press(left); });
  Play();
  // Next appears while the button is still down. The press after the release is a new one and
  // means Next, even though only a short wait lies between them.
  next.SetActive(true);
  Script().Wait(60).Do([](InputState& state) { state.mouseButtons.Release(left); }).Wait(5).Click(CenterOf(*card));
  Play();
  EXPECT_THAT(Take(), testing::Contains("Next clicked 1"));
}

TEST_F(PointerEventsTest, TheSecondClickOfASlowHandThatTremblesIsForNothingThatHasCome) {
  struct Opener final : Component, ClickHandler {
    SceneObject* opens = nullptr;
    void Clicked(PointerData&) override { opens->SetActive(true); }
  };
  SceneObject& next = Add("Next", {50, 50, 100, 100}, list);
  next.Add<Image>();
  next.Add<Clickable>(story);
  next.SetActive(false);
  card->Add<Opener>().opens = &next;
  // The sign covers the right half of the card, from x = 200 on. The hand goes from 197 to 203, so
  // press and release hit different objects that both belong to the card, and this still has to
  // count as a click on it.
  Add("Sign", {50, 0, 50, 100}, card).Add<Image>();
  const vec2 beside = CenterOf(*card) - vec2(3, 0);
  // The first click is drawn out over 48 steps and opens Next; the second follows after a wait of
  // 15 and must not reach it.
  Script().Drag(beside, beside + vec2(6, 0), 48).Wait(15).Click(beside + vec2(6, 0));
  Play();
  EXPECT_THAT(Take(), testing::Not(testing::Contains("Next clicked 1")));
}

TEST_F(PointerEventsTest, ASmallMovementIsStillAClick) {
  // Ends at 215. A way of 15 leaves the click alone, while the 40 of the test above with the slow
  // frame is too far.
  Script().Drag(CenterOf(*card), CenterOf(*card) + vec2(15, 0), 2);
  Play();
  EXPECT_THAT(Take(), testing::Contains("Card clicked 1"));
}

TEST_F(PointerEventsTest, OnlyQuickClicksCountAsDouble) {
  Script().Click(CenterOf(*card)).Click(CenterOf(*card));
  Play();
  EXPECT_THAT(Take(), testing::Contains("Card clicked 2"));
  // The pause starts a new count, so the next click is a 1 and not a 3. The Take() before has
  // already removed the 1 of the first click, so it can't be mistaken for this one.
  app->MainLoop().Time().Advance(0.35);
  Script().Click(CenterOf(*card));
  Play();
  EXPECT_THAT(Take(), testing::Contains("Card clicked 1"));
}

TEST_F(PointerEventsTest, TheSecondOfTwoQuickPressesIsForNothingThatCameSinceTheFirst) {
  struct Changer final : Component, ClickHandler {
    std::function<void()> clicked;
    void Clicked(PointerData&) override { clicked(); }
  };
  auto& changer = card->Add<Changer>();
  SceneObject& next = Add("Next", {50, 50, 100, 100}, list);
  next.Add<Image>();
  next.Add<Clickable>(story);
  SceneObject& badge = Add("Badge", {0, 0, 100, 100}, card);
  badge.Add<Image>();
  // `byTheFirst` runs inside the first click. `atOnce` and `later` are what is heard after a press
  // that follows immediately and after one that follows a pause; an empty string means that nobody
  // was clicked.
  const struct {
    const char* what;
    std::function<void()> byTheFirst;
    std::string atOnce, later;
  } cases[] = {
      {"something else lies there", [&] { next.SetActive(true); }, "", "Next clicked"},
      {"a part of the same thing appears", [&] { badge.SetActive(true); }, "Card clicked", "Card clicked"},
  };
  for (const auto& [what, byTheFirst, atOnce, later] : cases) {
    for (const bool isFinger : {false, true}) {
      SCOPED_TRACE(std::string(what) + (isFinger ? ", with a finger" : ""));
      const auto heardAfterPress = [&, isFinger = isFinger] {
        Take();
        isFinger ? Script().Tap(CenterOf(*card)) : Script().Click(CenterOf(*card));
        Play();
        // Cuts off the count, which depends on the time between clicks: in "Card clicked 2" the
        // word is found at 4, and the first 4 + 8 characters are "Card clicked".
        for (const std::string& word : Take())
          if (const std::size_t at = word.find(" clicked"); at != word.npos) return word.substr(0, at + 8);
        return std::string();
      };
      // Hides both objects and lets time and a frame pass, or the first press of this round could
      // be taken for the second of the round before.
      next.SetActive(false);
      badge.SetActive(false);
      app->MainLoop().Time().Advance(1);
      RunFrame();
      changer.clicked = byTheFirst;
      EXPECT_EQ(heardAfterPress(), "Card clicked");
      // Only the first click changes something; the next two just show whom they reach.
      changer.clicked = [] {};
      EXPECT_EQ(heardAfterPress(), atOnce);
      app->MainLoop().Time().Advance(1);
      EXPECT_EQ(heardAfterPress(), later);
    }
  }
}

// Runs with a clock that can't be set, on a screen that nobody sees.
class OnASlowMachine : public PointerEventsTest {
 protected:
  // The comma sets the variable before the base class is constructed, and then passes false for
  // `headless`. The body of this constructor would run only after the base class is set up.
  OnASlowMachine() : PointerEventsTest((setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/1), false)) {}
  ~OnASlowMachine() override { unsetenv("SDL_VIDEODRIVER"); }
};

TEST_F(OnASlowMachine, TheSecondClickOfTwoPressesNothingThatTookLongToCome) {
  class Opener final : public Component, public ClickHandler {
   public:
    std::function<void()> open;
    void Clicked(PointerData&) override { open(); }
  };
  SceneObject& next = Add("Next", {50, 50, 100, 100}, list);
  next.Add<Image>();
  next.Add<Clickable>(story);
  next.SetActive(false);
  card->Add<Opener>().open = [&] {
    // Real time passes inside the first click, while Next can't be seen yet. So these 600
    // milliseconds must not count as time in which the user could have noticed it.
    std::this_thread::sleep_for(std::chrono::milliseconds(600));
    next.SetActive(true);
  };
  Script().Click(CenterOf(*card)).Click(CenterOf(*card));
  Play();
  EXPECT_THAT(Take(), testing::Not(testing::Contains(testing::StartsWith("Next clicked"))));
}

TEST_F(OnASlowMachine, AFingerTremblesByATenthOfAnInchWhileItTaps) {
  struct Case {
    float dotsPerInch, way;
    bool taps;
  };
  // A tenth of an inch at 400 is 40 pixels, so 35 still taps and 45 doesn't. At 0 the resolution
  // is unknown and the limit lies between 9 and 12. Even 45 ends on the card, whose edge is 50
  // from its centre.
  for (const auto& [dots, way, taps] : {Case{400, 35, true}, {400, 45, false}, {0, 9, true}, {0, 12, false}}) {
    SCOPED_TRACE(testing::Message() << way << " pixels at " << dots);
    dotsPerInch = dots;
    Script().Swipe(CenterOf(*card), CenterOf(*card) + vec2(way, 0), 2);
    Play();
    // The count is compared with a bool: true asks for exactly one click, false for none.
    EXPECT_EQ(std::ranges::count(Take(), "Card clicked 1"), taps);
  }
  // The variable outlives this test, so it is set back for the others.
  dotsPerInch = 0;
}

TEST_F(PointerEventsTest, AViewThatShowsSomethingElseIsNotWhatWasSeen) {
  TypedID shown(Guid::New());
  // Captures by reference, so that the change of `shown` below reaches the function.
  Seen seen([&](const SceneObject& object) { return &object == card ? shown : TypedID(); });
  seen.Look(card);
  EXPECT_EQ(seen.Nearest(card), card);
  shown = TypedID(Guid::New());
  // The card now gives another ID than when it was looked at, so the search goes up to its parent,
  // which was seen with it and hasn't changed. From the place, which wasn't seen, it goes up to
  // the screen.
  EXPECT_EQ(seen.Nearest(card), list);
  EXPECT_EQ(seen.Nearest(place), screen);
}

TEST_F(PointerEventsTest, GoingFromAChildToItsParentLeavesOnlyTheChild) {
  list->Add<Witness>(story);
  Script().Move(CenterOf(*card)).Move(CenterOf(*list) + vec2(100, 100)).Move({990, 590});
  Play();
  // A pointer on the card is on the list too, so both are entered, the child first. At 350, 350
  // only the card is left, and the list hears neither an exit nor a second entry. The last point
  // lies outside both.
  EXPECT_THAT(Take(), ElementsAre("Card entered", "List entered", "Card exited", "List exited"));
}

// What a pointer reaches.

TEST_F(PointerEventsTest, WhatLetsPointersThrough) {
  SceneObject& cover = Add("Cover", {0, 0, 1000, 600});
  auto& image = cover.Add<Image>();
  cover.Add<Clickable>(story);
  const auto hit = [&] {
    RunFrame();
    std::vector<PointerHit> hits;
    events->RaycastAll(CenterOf(*card), hits);
    return TopmostHit(hits).object->Name();
  };
  EXPECT_EQ(hit(), "Cover");
  // Each way of letting pointers through is tried alone and taken back before the next, so that a
  // hit on the card has one cause.
  image.raycastTarget = false;
  EXPECT_EQ(hit(), "Card");
  image.raycastTarget = true;
  cover.Layer = LayerOfNoPointer;
  EXPECT_EQ(hit(), "Card");
  cover.Layer = 0;
  auto& group = cover.Add<CanvasGroup>();
  group.blocksRaycasts = false;
  EXPECT_EQ(hit(), "Card");
  group.blocksRaycasts = true;
  EXPECT_EQ(hit(), "Cover");
  cover.SetActive(false);
  EXPECT_EQ(hit(), "Card");
}

TEST_F(PointerEventsTest, WhatIsCutOffCantBeClicked) {
  list->Add<ClipArea>();
  RectOf(*card).SetAnchoredPosition({250, 50});
  RunFrame();
  // The card now reaches from 350 to 450, but the list that clips it ends at 400: 380 is on the
  // visible part, 420 on the part cut off.
  Script().Click(vec2(380, 200)).Click(vec2(420, 200));
  Play();
  EXPECT_EQ(std::ranges::count(Take(), "Card clicked 1"), 1);
}

TEST_F(PointerEventsTest, CollidersLieBehindCanvasesOfTheScreen) {
  SceneObject& eye = Create("Camera");
  eye.Add<Camera>().orthographic = true;
  eye.Add<ColliderRaycaster>();
  SceneObject& stone = Create("Stone");
  TransformOf(stone).SetPosition({0, 0, 10});
  stone.Add<BoxCollider>().size = {100, 100, 1};
  stone.Add<Clickable>(story);
  RunFrame();
  // Neither list nor place covers 500, 500, so the stone is hit. At the place the canvas is in
  // front: the stone is left and hears of no press.
  Script().Click({500, 500}).Click(CenterOf(*place));
  Play();
  EXPECT_THAT(Take(), ElementsAre("Stone entered", "Stone pressed", "Stone released", "Stone clicked 1", "Stone exited",
                                  "Stone entered", "Stone exited"));
}

TEST_F(PointerEventsTest, AHandlerThatFailsStopsNobodyElse) {
  struct Failing final : Component, ClickHandler {
    void Clicked(PointerData&) override { throw std::runtime_error("Out of ink"); }
  };
  SceneObject& other = Add("Other", {500, 500, 50, 50});
  other.Add<Image>();
  // Shares the object with the Clickable, which must still get the click when this one throws. The
  // message ends up among the complaints.
  other.Add<Failing>();
  other.Add<Clickable>(story);
  RunFrame();
  Script().Click(CenterOf(other));
  Play();
  EXPECT_THAT(Take(), testing::Contains("Other clicked 1"));
  EXPECT_THAT(std::exchange(complaints, {}), ElementsAre(testing::HasSubstr("Out of ink")));
}

// Input modules.

class TestModule final : public InputModule {
 public:
  explicit TestModule(Story& story) : story(&story) {}
  bool wanted = false;
  // Reading the wish also clears it, so the module asks to be activated once.
  bool ShouldActivate() override { return std::exchange(wanted, false); }
  void Activate() override { story->push_back(Name() + " on"); }
  void Deactivate() override { story->push_back(Name() + " off"); }
  void Process() override { story->push_back(Name() + " works"); }
  Story* story;
};

TEST_F(PointerEventsTest, OneModuleIsActiveAndTheFrameThatWokeItIsOver) {
  auto& module = events->Object().Add<TestModule>(story);
  RunFrame();
  EXPECT_THAT(Take(), IsEmpty());
  module.wanted = true;
  RunFrame();
  // The frame that wakes the module only switches it on; Process() is first called in the next
  // one.
  EXPECT_THAT(Take(), ElementsAre("Events on"));
  RunFrame();
  EXPECT_THAT(Take(), ElementsAre("Events works"));
  module.SetEnabled(false);
  RunFrame();
  EXPECT_THAT(Take(), ElementsAre("Events off"));
  EXPECT_NE(events->CurrentModule(), &module);
}

}  // namespace
}  // namespace platform
