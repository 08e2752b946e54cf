/*
 * Checks which control is selected, and which presses count, as contexts, blocks and devices
 * change. A typical test adds controls to the canvas, calls Begin or TakeGamepad to leave the
 * mouse, since nothing stays selected for a pointer, then plays strokes and reads SelectedName.
 * Contexts, blocks and listeners last as long as their Subscription, so the scope or reset of that
 * variable is part of what is tested. Several tests turn on fractions of a second between presses,
 * so a changed RunFor can turn one case into another.
 */
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/client_input_test.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/navigation/input_functions.h"
#include "client/ui/navigation/scrolling.h"
#include "client/ui/navigation/selection_helpers.h"
#include "foundation/commands/command_util.h"
#include "platform/scene/canvas.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "runtime/object_path.h"

namespace client::ui {
namespace {

struct FixedPriority final : InitialSelectionPriority {
  explicit FixedPriority(int value) : value(value) {}
  int getPriority() const override { return value; }
  int value;
};

class NavigationTest : public ClientInputTest {
 protected:
  Button& AddButton(std::string name, const Rect& place = {0, 0, 50, 50}) {
    return Add(std::move(name), place).Add<Button>();
  }
  // The context lasts until the returned Subscription is reset or destroyed, so callers have to
  // keep it. The list is copied into the lambda, which outlives this call, but it holds bare
  // pointers, so the controls must outlive the context.
  Subscription Stack(int layer, std::vector<Selectable*> controls) {
    return FindOnEventSystem<InputContextManager>()->AddContext(
        std::make_shared<InputContext>(layer, false, [controls] { return controls; }));
  }
  // Lets keys reach all controls, and switches from the mouse to keys.
  void Begin() {
    // The context gathers the controls below the canvas, so a test may add them before or after
    // this call.
    screen->Add<CreateHeirarchicalInputContext>();
    RunFrames(2);
    TakeGamepad();
    RunFor(1);  // long enough for the next press to count
  }
  std::string From(Selectable& control, Key key) {
    events->Select(&control.Object());
    Stroke(key);
    return SelectedName();
  }
};

TEST_F(NavigationTest, TheNewestContextOfTheHighestLayerHasTheSay) {
  TakeGamepad();
  Button &plain = AddButton("Plain"), &keen = AddButton("Keen"), &asKeen = AddButton("As keen");
  keen.Object().Add<FixedPriority>(5);
  asKeen.Object().Add<FixedPriority>(5);
  Subscription a = Stack(0, {&plain, &keen, &asKeen});
  // Keen and As keen have the same priority, and the one listed first wins.
  EXPECT_EQ(SelectedName(), "Keen");
  // C is newer, but its layer 2 is below B's 5, so B stays selected.
  Subscription b = Stack(5, {&AddButton("B")}), c = Stack(2, {&AddButton("C")});
  EXPECT_EQ(SelectedName(), "B");
  EXPECT_FALSE(SelectIfAllowed(&plain));

  // Blocks add up: after one of the two is lifted nothing is selected yet.
  Subscription block = BlockInput(), another = BlockInput();
  block.reset();
  EXPECT_EQ(SelectedName(), "");
  // Each step takes away what was in charge, so the selection falls back in turn to B on layer 5,
  // C on layer 2, Keen on layer 0 and then to nothing.
  for (const auto& [context, next] : {std::pair(&another, "B"), {&b, "C"}, {&c, "Keen"}, {&a, ""}}) {
    context->reset();
    EXPECT_EQ(SelectedName(), next);
  }
}

TEST_F(NavigationTest, WhatIsPressedInTheSlowFrameThatChangesAControlIsntMeantForTheChange) {
  Button& control = AddButton("Control");
  EarlyPressGuard guard;
  guard.Change(control);
  for (const bool takes : {false, true}) {
    // A full second passes in the very first frame, yet the control settles only in the second
    // one: time alone isn't enough, a frame must follow the change.
    app->MainLoop().Time().Advance(1);
    RunFrame();
    EXPECT_EQ(guard.HasSettled(control), takes);
  }
}

TEST_F(NavigationTest, ControlsThatComeLaterBelongToTheContextUnlessTheyAreCutOff) {
  Begin();
  Button& late = AddButton("Late");
  // The cut applies below this object: Late still belongs to the context, while Inner as its child
  // doesn't.
  late.Object().Add<TerminateHeirarchicalContextTree>();
  EXPECT_TRUE(IsSelectionAllowed(&late));
  EXPECT_FALSE(IsSelectionAllowed(&Add("Inner", {}, &late.Object()).Add<Button>()));
  Script().Move({900, 500});
  Play();
  EXPECT_FALSE(IsSelectionAllowed(&late)) << "Nothing stays selected for a pointer";
}

TEST_F(NavigationTest, ADirectionLeadsToWhatLiesStraightAheadUnlessItIsToldOtherwise) {
  Button& start = AddButton("Start", {100, 300, 50, 50});
  Button& near = AddButton("Near", {200, 360, 50, 50});
  Button& ahead = AddButton("Ahead", {800, 300, 50, 50});
  Begin();
  // Ahead is 700 away and dead level, Near only 100 away but 60 to the side, so direction counts
  // for more than distance.
  EXPECT_EQ(From(start, Key::Right), "Ahead");
  EXPECT_EQ(From(start, Key::Up), "Start") << "Too far to the side";
  ahead.SetInteractable(false);
  EXPECT_EQ(From(start, Key::Right), "Near");

  auto& overrides = start.Object().Add<AdvancedSelectableNavigation>();
  // The first target that can be used is taken. Ahead is switched off, so Left leads to Near,
  // although that lies to the right.
  overrides.NavigateLeft.TargetSelectables = {&ahead, &near};
  overrides.NavigateRight = {{&ahead}, /*FallbackToAutomaticSearchBehaviour=*/false};
  EXPECT_EQ(From(start, Key::Left), "Near");
  EXPECT_EQ(From(start, Key::Right), "Start");
  // With explicit navigation and no neighbour set, the override for Left no longer applies either.
  start.navigation.mode = NavigationMode::Explicit;
  EXPECT_EQ(From(start, Key::Left), "Start");
}

TEST_F(NavigationTest, TheSelectionStaysWhereThePersonLeftIt) {
  Button &next = AddButton("Next", {0, 0, 50, 50}), &take = AddButton("Take", {100, 0, 50, 50});
  int taken = 0;
  const Subscription counting = take.OnClick.Listen([&] { ++taken; });
  const Subscription turning = next.OnClick.Listen([&] { next.SetInteractable(false); });
  Begin();
  events->Select(&next.Object());
  // The first Return switches the button off. The other two must not move the selection on to
  // Take, which they would then press.
  for (int presses = 0; presses < 3; ++presses) Stroke(Key::Return);
  EXPECT_EQ(SelectedName(), "Next") << "The last page has come";
  EXPECT_EQ(taken, 0);

  EXPECT_EQ(From(next, Key::Right), "Take");
  Subscription dialog = Stack(1, {&AddButton("Dialog")});
  EXPECT_EQ(SelectedName(), "Dialog");
  dialog.reset();
  EXPECT_EQ(SelectedName(), "Take");
}

TEST_F(NavigationTest, AfterThePointerTheKeysGoOnWhereTheyWereUnlessTheQuestionIsAnother) {
  AddButton("First", {0, 0, 50, 50});
  Button &second = AddButton("Second", {100, 0, 50, 50}), &dialog = AddButton("Dialog", {200, 0, 50, 50});
  Begin();
  const auto usePointer = [&] {
    Script().Move({600, 400}).Wait().Move({620, 400});
    Play();
    EXPECT_EQ(SelectedName(), "");
  };
  events->Select(&second.Object());

  // The dialog opens while the pointer has hidden the selection, and the place in the context
  // below is still remembered: Second comes back once it closes. After RefreshSelection that
  // memory is gone, and the first control is chosen.
  usePointer();
  Subscription asking = Stack(1, {&dialog});
  TakeGamepad();
  EXPECT_EQ(SelectedName(), "Dialog");
  asking.reset();
  EXPECT_EQ(SelectedName(), "Second");

  usePointer();
  FindOnEventSystem<InputContextManager>()->RefreshSelection();
  TakeGamepad();
  EXPECT_EQ(SelectedName(), "First");
}

TEST_F(NavigationTest, WhatHasJustComeTakesNoReturnUntilAPersonCanHaveSeenIt) {
  Button &leave = AddButton("Leave", {0, 0, 50, 50}), &yes = AddButton("Yes", {100, 0, 50, 50});
  Button& no = AddButton("No", {200, 0, 50, 50});
  int answers = 0;
  Subscription question;
  const Subscription counting = yes.OnClick.Listen([&] { ++answers; });
  const Subscription asking = leave.OnClick.Listen([&] { question = Stack(1, {&yes, &no}); });
  // Opens the question afresh with a Return on Leave and counts the answers from then on,
  // including those that meanwhile gives. The second before that Return keeps the presses of one
  // case from affecting the next.
  const auto answersAfter = [&](const std::function<void()>& meanwhile) {
    question.reset();
    RunFor(1);
    events->Select(&leave.Object());
    Stroke(Key::Return);
    EXPECT_EQ(SelectedName(), "Yes");
    answers = 0;
    meanwhile();
    Stroke(Key::Return);
    return answers;
  };
  const auto tap = [&](double pause) {
    RunFor(pause);
    Stroke(Key::Return);
  };
  Begin();
  EXPECT_EQ(answersAfter([] {}), 0) << "a double press";
  EXPECT_EQ(answersAfter([&] { RunFor(0.45); }), 0) << "a slow one";
  EXPECT_EQ(answersAfter([&] { RunFor(0.6); }), 1) << "whoever has led to it waits for it";
  // The tap at 0.45 is refused and the Return at 0.85 counts, so the total is one. In the case
  // below, the Return at 0.55 counts because the tap at 0.35 has been refused already.
  EXPECT_EQ(answersAfter([&] { tap(0.45), RunFor(0.4); }), 1) << "who taps briskly is heard";
  EXPECT_EQ(answersAfter([&] { tap(0.35), RunFor(0.2); }), 1) << "nobody is refused twice";
  EXPECT_EQ(answersAfter([&] { Stroke(Key::Right), Stroke(Key::Left); }), 1) << "who moves has looked";
  EXPECT_EQ(answersAfter([&] {
              // Lifted as the lambda returns, so the Return follows the end of the block directly.
              const Subscription opening = BlockInput();
              RunFor(0.4);
            }),
            0);

  // A question that comes this late isn't taken for the result of the press.
  EXPECT_EQ(answersAfter([&] {
              question.reset();
              RunFor(0.8);
              question = Stack(1, {&yes, &no});
              RunFor(0.4);
            }),
            0);

  // A question that comes after a press without effect isn't taken for its result.
  EXPECT_EQ(answersAfter([&] {
              question.reset();
              RunFor(0.8);
              leave.SetInteractable(false);
              Stroke(Key::Return);
              // Makes sure that the guard did note the press that had no effect, which is the
              // point of this case.
              EXPECT_GT(FindOnEventSystem<InputContextManager>()->PressGuard.TakenAt(),
                        Clock::Main().UnscaledTime() - 0.2);
              leave.SetInteractable(true);
              RunFor(0.3);
              question = Stack(1, {&yes, &no});
              RunFor(0.4);
            }),
            0);

  // The question was there before the dialog, so a press counts at once.
  EXPECT_EQ(answersAfter([&] {
              RunFor(1);
              // Destroyed as the lambda returns, which uncovers the question again just before the
              // Return.
              const Subscription dialog = Stack(2, {&no});
              RunFor(0.45);
            }),
            1);
}

TEST_F(NavigationTest, WhoeverIsInterruptedGoesOnWhereTheyWereAndWhoComesBackTypesAnew) {
  auto &field = Add("Field", {0, 0, 50, 50}).Add<TextInput>(), &next = Add("Next", {0, 60, 50, 50}).Add<TextInput>();
  Begin();
  events->Select(&field.Object());
  Script().Type("foxes").Stroke(Key::Left);
  Play();
  // Resetting the temporary makes the context come and go at once. The caret, left before the s,
  // must survive that, so X and Y land between e and s.
  Stack(1, {&AddButton("Yes", {100, 0, 50, 50})}).reset();
  Script().Type("X").Move({300, 300}).Type("Y");  // a nudge of the mouse is no reason to stop
  Play();
  EXPECT_EQ(field.Text(), "foxeXYs");

  events->Select(&next.Object());
  // Selected by a context, the field has nothing marked, so typing goes on from there. Selected
  // again after another control, its whole text is marked, so typing would replace it.
  const Subscription chat = Stack(1, {&field});  // opens again, with half a line
  EXPECT_TRUE(field.IsFocused());
  EXPECT_EQ(field.MarkedText(), "");
  events->Select(&next.Object());
  events->Select(&field.Object());
  EXPECT_EQ(field.MarkedText(), "foxeXYs");
}

TEST_F(NavigationTest, WhoTypesLosesNoLetterWhileSomethingOpens) {
  auto& field = Add("Field", {0, 0, 50, 50}).Add<TextInput>();
  Begin();
  events->Select(&field.Object());
  // The block doesn't take the focus from the field; the dialog does once the block is lifted.
  Subscription opening = BlockInput();
  Script().Type("fox");
  Play();
  EXPECT_EQ(field.Text(), "fox");
  const Subscription dialog = Stack(1, {&AddButton("Yes", {100, 0, 50, 50})});
  opening.reset();
  EXPECT_FALSE(field.IsFocused()) << "It has come in front";
}

TEST_F(NavigationTest, WhoStillTypesIntoWhatIsCoveredAnswersNothing) {
  auto& field = Add("Field", {0, 0, 50, 50}).Add<TextInput>();
  Button& yes = AddButton("Yes", {100, 0, 50, 50});
  int answers = 0;
  const Subscription counting = yes.OnClick.Listen([&] { ++answers; });
  Begin();
  events->Select(&field.Object());
  const Subscription question = Stack(1, {&yes});
  // Space and Return could press Yes. The keys come 0.3 seconds apart for 2.7 in all, so it is the
  // steady typing that holds them off, not how new the question is; a break of 0.8 ends it.
  for (const Key key : {Key::A, Key::B, Key::C, Key::Space, Key::D, Key::E, Key::Space, Key::F, Key::Return}) {
    RunFor(0.3);
    Stroke(key);
  }
  EXPECT_EQ(answers, 0);
  RunFor(0.8);
  Stroke(Key::Return);
  EXPECT_EQ(answers, 1);
}

TEST_F(NavigationTest, WhoStillTypesWhenTheFieldHasGoneWithItsScreenAnswersNothingUntilTheyLookUp) {
  auto& field = Add("Field", {0, 0, 50, 50}).Add<TextInput>();
  Button& results = AddButton("Continue", {100, 0, 50, 50});
  int answers = 0;
  const Subscription counting = results.OnClick.Listen([&] { ++answers; });
  Begin();
  events->Select(&field.Object());
  Stroke(Key::G);
  field.Object().Destroy();
  const Subscription screen = Stack(1, {&results});
  // Two spaces and the Return could press Continue. None does while the typing runs on from the
  // field that has gone. After a break and one answer, the same keys are played again and these
  // three count: 1 + 3 = 4.
  const auto typeOn = [&] {
    for (const Key key : {Key::A, Key::M, Key::E, Key::Space, Key::O, Key::F, Key::Space, Key::U, Key::Return}) {
      RunFor(0.3);
      Stroke(key);
    }
  };
  typeOn();
  EXPECT_EQ(answers, 0);
  RunFor(0.8);
  Stroke(Key::Return);
  EXPECT_EQ(answers, 1);
  typeOn();
  EXPECT_EQ(answers, 4) << "Letters that nobody writes are keys like others";
}

TEST_F(NavigationTest, AKeyThatOnlyShowsTheSelectionIsNoLookAtItYet) {
  int presses = 0;
  const Subscription counting = AddButton("Spend").OnClick.Listen([&] { ++presses; });
  Begin();
  // Key::Return as waking means that a gamepad button shows the selection, so no Return is stroked
  // for it.
  const auto pressesAfter = [&](double pause, Key waking) {
    Script().Move({600, 400}).Wait().Move({620, 400});
    Play();
    EXPECT_EQ(SelectedName(), "");
    RunFor(1);
    presses = 0;
    waking == Key::Return ? TakeGamepad() : Stroke(waking);
    EXPECT_EQ(SelectedName(), "Spend");
    RunFor(pause);
    Stroke(Key::Return);
    return presses;
  };
  EXPECT_EQ(pressesAfter(0.45, Key::Return), 0);
  RunFor(0.35);
  Stroke(Key::Return);
  EXPECT_EQ(presses, 1) << "the next one counts";
  EXPECT_EQ(pressesAfter(0.8, Key::Return), 1);
  EXPECT_EQ(pressesAfter(0.45, Key::Left), 1) << "an arrow asks where it is";
}

TEST_F(NavigationTest, TheOppositeDirectionLeadsBackToWhereOneCameFrom) {
  Button& aside = AddButton("Aside", {0, 0, 50, 50});
  AddButton("Middle", {325, 0, 50, 50});
  Button& wide = AddButton("Wide", {0, 200, 700, 50});
  AddButton("Top", {325, 400, 50, 50});
  Begin();
  const auto wayFrom = [&](Button& start, std::vector<Key> keys) {
    events->Select(&start.Object());
    std::string way;
    for (const Key key : keys) {
      Stroke(key);
      way += SelectedName() + " ";
    }
    return way;
  };
  EXPECT_EQ(wayFrom(wide, {Key::Down}), "Middle ");
  // Down from Wide leads to Middle, which lies under its centre, when there is no way back to
  // follow. Coming from Aside, the two Downs retrace the two Ups instead. In the last case a step
  // to the right comes between, so the way back then leads to Middle.
  EXPECT_EQ(wayFrom(aside, {Key::Up, Key::Up, Key::Down, Key::Down}), "Wide Top Wide Aside ");
  EXPECT_EQ(wayFrom(aside, {Key::Up, Key::Down, Key::Right, Key::Up, Key::Down}), "Wide Aside Middle Wide Middle ");
}

TEST_F(NavigationTest, OnTheMapTheWayBackPassesNothingBy) {
  TakeGamepad();
  std::vector<Selectable*> pieces;
  for (const auto& [name, place] :
       {std::pair("West", vec3(0)), {"East", vec3(300, 0, 0)}, {"Near", vec3(294, 24, 0)}}) {
    SceneObject& piece = Create(name);
    TransformOf(piece).SetPosition(place);
    pieces.push_back(&piece.Add<Button>());
  }
  const Subscription map = Stack(0, pieces);
  std::string way = From(*pieces[0], Key::Right);
  for (const Key key : {Key::Left, Key::Left}) {
    Stroke(key);
    way += ' ' + SelectedName();
  }
  // Left is the way back from East to West, but Near, 6 units to the left and 24 up, lies between
  // them and is taken first.
  EXPECT_EQ(way, "East Near West");
}

TEST_F(NavigationTest, WhoHasComeIntoARowReachesAllOfItBeforeTheyAreLedBack) {
  Build(R"({"rect": {"at": [0, 0], "size": [900, 500]}, "components": [{"type": "VerticalLayout"}], "children": [
      {"name": "Items", "rect": {"size": [900, 100]}, "children": [
        {"name": "First", "rect": {"at": [0, 0.5], "size": [80, 80]}, "components": [{"type": "Button"}]},
        {"name": "Second", "rect": {"at": [0.4, 0.5], "size": [80, 80]}, "components": [{"type": "Button"}]},
        {"name": "Third", "rect": {"at": [1, 0.5], "size": [80, 80]}, "components": [{"type": "Button"}]}]}]})");
  Button& cancel = AddButton("Cancel", {0, 0, 50, 50});
  Begin();
  // Right leads from Cancel into the row at Third. Left is the opposite direction, yet it goes to
  // Second and First, not back to Cancel.
  std::string way = From(cancel, Key::Right);
  for (const Key key : {Key::Left, Key::Left, Key::Right, Key::Right}) {
    Stroke(key);
    way += ' ' + SelectedName();
  }
  EXPECT_EQ(way, "Third Second First Second Third");
}

TEST_F(NavigationTest, NoDirectionLeadsBeneathAPanelInFront) {
  Button& start = AddButton("Start", {0, 0, 50, 50});
  AddButton("Hidden", {200, 0, 50, 50});
  AddButton("Open", {400, 0, 50, 50});
  SceneObject& panel = Build(R"({"rect": {"at": [0, 0], "position": [150, 0], "size": [150, 200]},
      "components": [{"type": "Canvas", "overrideSorting": true, "sortingOrder": 9}, {"type": "HitArea"}]})");
  Begin();
  // Hidden is nearer and usable, but the panel with the higher sorting order covers it. Once the
  // panel is inactive and a frame has run, it is found again.
  EXPECT_EQ(From(start, Key::Right), "Open");
  panel.SetActive(false);
  RunFrame();
  EXPECT_EQ(From(start, Key::Right), "Hidden");
}

TEST_F(NavigationTest, UpAndDownItGoesRowByRow) {
  SceneObject& column = Build(R"({"rect": {"at": [0, 0], "size": [900, 300]}, "components": [
      {"type": "VerticalLayout", "expandWidth": true}], "children": [
      {"name": "Tabs", "rect": {"size": [900, 100]}, "children": [
        {"name": "Tab", "rect": {"at": [0, 0.5], "size": [100, 80]}, "components": [{"type": "Button"}]}]},
      {"name": "Setting", "rect": {"size": [900, 100]}, "children": [
        {"name": "Choice", "rect": {"at": [1, 0.5], "size": [300, 80]}, "components": [{"type": "Button"}]}]},
      {"name": "Buttons", "rect": {"size": [900, 100]}, "children": [
        {"name": "Lower", "rect": {"at": [1, 0], "size": [300, 20]}, "components": [{"type": "Button"}]},
        {"name": "Back", "rect": {"at": [0, 0.5], "size": [300, 80]}, "components": [{"type": "Button"}]},
        {"name": "Rules", "rect": {"at": [1, 0.5], "size": [300, 80]}, "components": [{"type": "Button"}]}]}]})");
  Begin();
  std::string way;
  // Choice is at the far right while Tab is at the left, so a search by direction alone could pass
  // it over; the rows of the layout come first. In the last row Rules is taken, although Lower and
  // Back share it.
  events->Select(FindChild(column, "Tabs/Tab"));
  for (const Key key : {Key::Down, Key::Down, Key::Up, Key::Up}) {
    Stroke(key);
    way += SelectedName() + " ";
  }
  EXPECT_EQ(way, "Choice Rules Choice Tab ");
}

TEST_F(NavigationTest, AHeldStickMovesOnceThenAfterAPauseSteadily) {
  for (int i = 0; i < 9; ++i) AddButton(std::to_string(i), {100.0f * static_cast<float>(i), 0, 50, 50});
  Begin();
  RunFor(0.2);
  Script().Tilt(GamepadAxis::LeftX, 1, 1000);
  // One step in the first 0.45 seconds, then two more in the next 0.25: the pause before repeating
  // is longer than the time between repeats.
  RunFor(0.45);
  EXPECT_EQ(SelectedName(), "1");
  RunFor(0.25);
  EXPECT_EQ(SelectedName(), "3");
}

TEST_F(NavigationTest, InAListAStickLeadsWhereTheArrowKeyWouldAlsoIfItIsPushedAskew) {
  SceneObject& list = Add("List", {0, 0, 900, 500});
  list.Add<ClipArea>();
  for (int i = 0; i < 9; ++i)
    Add(std::to_string(i), {60.0f * static_cast<float>(i % 3), 120.0f * static_cast<float>(i / 3), 50, 50}, &list)
        .Add<Button>();
  Begin();
  // Button 4 is the middle of a grid with columns 60 apart and rows 120 apart, so 6 and 8 are
  // close to the slanted direction. Either push must still lead straight up to 7.
  for (const float askew : {-0.4f, 0.4f}) {
    events->Select(list.Children()[4].get());
    Script().Wait(30).Do([&](InputState& input) { input.gamepads[0].axes = {askew, 0.9f}; });
    Script().Do([](InputState& input) { input.gamepads[0].axes = {}; });
    Play();
    EXPECT_EQ(SelectedName(), "7") << askew;
  }
}

TEST_F(NavigationTest, AStickThatWaversWhereItBeginsToCountMovesOnce) {
  for (int i = 0; i < 9; ++i) AddButton(std::to_string(i), {100.0f * static_cast<float>(i), 0, 50, 50});
  Begin();
  RunFor(0.2);
  const auto tilt = [](float to) { return [to](InputState& input) { input.gamepads[0].axes[0] = to; }; };
  const auto waver = [&] {
    // The tilt reaches 0.62 ten times in twenty frames and falls back to 0.59 between. If each of
    // these counted as a push, the selection would go far beyond 1 and the slider beyond 4.
    for (int i = 0; i < 20; ++i) Script().Do(tilt(i % 2 ? 0.59f : 0.62f));
    RunFor(0.4);
  };
  waver();
  EXPECT_EQ(SelectedName(), "1");

  auto& slider = Add("Slider", {0, 100, 300, 50}).Add<Slider>();
  slider.wholeNumbers = true;
  slider.maxValue = 20;
  events->Select(&slider.Object());
  waver();
  EXPECT_LE(slider.Value(), 4) << "no more than by a key that is held";
}

// It may be worn, or the gamepad may lie on it.
TEST_F(NavigationTest, AStickThatNeverComesToRestLeavesTheMouseItsClicks) {
  int clicks = 0;
  Button& play = AddButton("Play");
  play.Object().Add<Image>();
  const Subscription counting = play.OnClick.Listen([&] { ++clicks; });
  Begin();
  const auto lean = [](float tilt) { return [tilt](InputState& input) { input.gamepads[0].axes[0] = tilt; }; };
  // A slight lean and a full one each get a mouse click. Rest and a move away at the end give the
  // second round a similar start.
  for (const float tilt : {0.3f, 1.0f}) {
    Script().Do(lean(tilt)).Wait(5).Move(CenterOf(play.Object())).Wait(5);
    Script().Do([](InputState& input) { input.mouseButtons.Press(InputState::MouseButton::Left); }).Wait(5);
    Script().Do([](InputState& input) { input.mouseButtons.Release(InputState::MouseButton::Left); });
    Script().Do(lean(0)).Move({300, 300});
    Play();
  }
  EXPECT_EQ(clicks, 2);
  Script().Do(lean(0.3f)).Wait(5);
  Play();
  EXPECT_EQ(FindOnEventSystem<CurrentInputModuleType>()->CurrentType(), MouseOrTouchModule) << "its cursor would go";
}

TEST_F(NavigationTest, OneActionRunsForAnInput) {
  std::string ran;
  std::vector<Subscription> listening;
  const auto action = [&](const char* name, int priority, const char* module = GamepadModule) {
    const auto made = std::make_shared<InputAction>();
    *made = {.InputId = "Cancel", .PriorityNum = priority, .inputModuleType = module};
    listening.push_back(made->Action.Listen([&ran, name](float) { ran += name; }));
    return made;
  };
  const auto cancel = [&] {
    Stroke(Key::Escape);
    return std::exchange(ran, "");
  };
  auto& global = *FindOnEventSystem<GlobalInputDispatcher>();
  InputContext& context = FindOnEventSystem<InputContextManager>()->ActiveContext();
  Subscription first = global.RegisterInput(action("first", 100));
  const Subscription local = context.Actions.Add(action("local", 500));
  const Subscription pointer = context.Actions.Add(action("pointer", 0, MouseOrTouchModule));
  // The two gamepad actions don't run while the mouse is in charge, and the pointer's doesn't once
  // the gamepad is taken.
  EXPECT_EQ(cancel(), "pointer");
  TakeGamepad();
  EXPECT_EQ(cancel(), "first");
  // The right side runs first, so the new action is registered while the old one still is. Its
  // number is 100 as before, yet the local one with 500 now wins.
  first = global.RegisterInput(action("again", 100));
  EXPECT_EQ(cancel(), "local") << "Only the very first was raised";
  const Subscription blocked = BlockInput();
  EXPECT_EQ(cancel(), "");
}

TEST_F(NavigationTest, AnInputClicksAButtonThatCanBeUsed) {
  SceneObject& object = Build(R"({"components": [{"type": "Button"},
      {"type": "TryClickButtonOnInput", "inputId": "Cancel", "button": ".", "global": false}]})");
  int clicks = 0;
  const Subscription counting = object.Find<Button>()->OnClick.Listen([&] { ++clicks; });
  Begin();
  Stroke(Key::Escape);
  object.Find<Button>()->SetInteractable(false);
  Stroke(Key::Escape);
  EXPECT_EQ(clicks, 1);

  // Either name ends the wait: Escape gives Cancel, not Submit. The two frames before the stroke
  // show that it doesn't end by itself.
  const RoutineHandle waiting = Execute(UntilGlobalInputAction("Submit", {"Cancel"}));
  RunFrames(2);
  EXPECT_FALSE(waiting.Ended());
  Stroke(Key::Escape);
  EXPECT_TRUE(waiting.Ended());
}

TEST_F(NavigationTest, AGamepadsButtonIsShownWhileTheGamepadIsInUse) {
  Image& sign = Add("Sign", {0, 0, 50, 50}).Add<Image>();
  sign.Object().Add<ImageInputCue>();
  const auto shows = [&] {
    RunFrames(2);
    return sign.Enabled();
  };
  EXPECT_FALSE(shows());
  TakeGamepad();
  EXPECT_TRUE(shows());
  Stroke(Key::Down);
  EXPECT_FALSE(shows()) << "the gamepad lies there still";
  Script().Tilt(GamepadAxis::LeftX, 1, 2);
  Play();
  EXPECT_TRUE(shows());
  Script().Move({900, 500});
  Play();
  EXPECT_FALSE(shows());
  TakeGamepad();
  EXPECT_TRUE(shows());
  FindOnEventSystem<InputDetector>()->GamepadInputEnabled = false;
  EXPECT_FALSE(shows()) << "as when it has been taken away";
}

TEST_F(NavigationTest, WhileInputIsBlockedTheMousePressesOnlyWhatItHadGoneTo) {
  std::string clicked;
  std::vector<Subscription> listening;
  const auto add = [&](const std::string& name) {
    Button& button = AddButton(name);
    button.Object().Add<Image>();
    listening.push_back(button.OnClick.Listen([&clicked, name] { clicked = name; }));
    RunFrame();
    return CenterOf(button.Object());
  };
  const auto clickedAt = [&](vec2 place) {
    RunFor(1);
    Script().Click(place);
    Play();
    return std::exchange(clicked, "");
  };
  const vec2 place = add("Old");
  EXPECT_EQ(clickedAt(place), "Old");
  Subscription blocked = BlockInput();
  EXPECT_EQ(clickedAt(place), "Old") << "whatever opens elsewhere";
  // New has the same place as Old and covers it. The mouse was there before New came, so during
  // the block neither gets the click, and a tap fares no better.
  add("New");
  EXPECT_EQ(clickedAt(place), "");
  Script().Tap(place);
  Play();
  EXPECT_EQ(clicked, "");
  blocked.reset();
  EXPECT_EQ(clickedAt(place), "New");
}

TEST_F(NavigationTest, ALockStopsPointersAndKeysAndAModuleCanBeWokenWithoutInput) {
  struct Lock final : ILockInputProcessing {
    bool InputLocked() const override { return true; }
  };
  Button& button = AddButton("Button");
  int clicks = 0;
  const Subscription counting = button.OnClick.Listen([&] { ++clicks; });
  Begin();
  {
    // The lock is passed to nobody: it works by existing and ends with this block.
    const Lock lock;
    Stroke(Key::Return);
    EXPECT_EQ(clicks, 0);
  }
  Stroke(Key::Return);
  EXPECT_EQ(clicks, 1);

  auto& pointers = *events->Object().Find<MouseOrTouchInputModule>();
  // Now a click can't wake the pointer module, so the count stays at 1, until ForceActivate brings
  // the module in without input.
  pointers.CanActivate = false;
  Script().Click({25, 25});
  Play();
  EXPECT_EQ(clicks, 1);
  pointers.ForceActivate();
  RunFrames(2);
  EXPECT_EQ(events->CurrentModule(), &pointers);
}

// Ten rows of 100 units in a view that shows four.
class ScrollingTest : public NavigationTest {
 protected:
  ScrollingTest() {
    SceneObject& object = Build(R"({"rect": {"size": [200, 400]}, "components": [
        {"type": "ScrollView", "content": "Rows"}, {"type": "ScrollRectElementSnap", "stepSize": 100}], "children": [
        {"name": "Rows", "rect": {"anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1], "size": [0, 1000]}}]})");
    view = object.Find<ScrollView>();
    for (int row = 0; row < 10; ++row) {
      SceneObject& button = view->content->CreateChild(std::to_string(row));
      // Rows hang from the top edge, so row 3 is at -300. The content can scroll from 0 to 1000 -
      // 400 = 600.
      RectOf(button).Place({0, 1}, {0, 1}, {0, -100.f * row}, {200, 100});
      button.Add<Button>();
      button.Add<QuibContinueAutoScrollOnSelect>();
    }
  }
  float Scrolled() const { return RectOf(*view->content).AnchoredPosition().y; }
  float LetGoAt(float place) {
    RectOf(*view->content).SetAnchoredPosition({0, place});
    PointerData pointer;
    // Only the end of a drag is sent; the content has been put in place directly. The glide needs
    // the 0.3 seconds before Scrolled is read.
    Send(&view->Object(), &DragEndHandler::DragEnded, pointer);
    RunFor(0.3);
    return Scrolled();
  }

  ScrollView* view = nullptr;
};

TEST_F(ScrollingTest, AListThatIsLetGoGlidesToTheNearestRow) {
  EXPECT_NEAR(LetGoAt(130), 100, 0.5);
  EXPECT_NEAR(LetGoAt(150), 100, 0.5) << "The earlier of two that are as near";
  EXPECT_NEAR(LetGoAt(170), 200, 0.5);
  EXPECT_NEAR(LetGoAt(580), 600, 0.5);
}

TEST_F(ScrollingTest, ARowThatKeysSelectComesToTheMiddleAsFarAsThatGoes) {
  Begin();
  const auto select = [&](int row) {
    events->Select(view->content->Children()[row].get());
    RunFor(0.4);
    return Scrolled();
  };
  // Row 5 has its middle at 550, and half the view is 200, which gives 350. Row 9 would need 750
  // but the content ends at 600, and row 0 would need -150 but stops at 0.
  EXPECT_NEAR(select(5), 350, 0.5);
  EXPECT_NEAR(select(9), 600, 0.5);
  EXPECT_NEAR(select(0), 0, 0.5);
}

TEST_F(NavigationTest, TabPassesOverWhatCannotBeUsedAndNeverGoesRoundForEver) {
  Button &first = AddButton("First"), &hidden = AddButton("Hidden"), &last = AddButton("Last");
  first.navigation = {.mode = NavigationMode::Explicit, .down = &hidden};
  hidden.navigation = {.mode = NavigationMode::Explicit, .down = &last};
  last.navigation = {.mode = NavigationMode::Explicit, .down = &first};
  for (Button* each : {&first, &last}) each->Object().Add<TabNavigation>();
  hidden.Object().SetActive(false);
  Begin();
  Stroke(Key::Tab);
  EXPECT_EQ(SelectedName(), "Last");
  first.SetInteractable(false);
  // First is off and Hidden inactive, and they now point at each other, so the chain never returns
  // to Last. The search has to end in spite of the circle and leave the selection alone.
  hidden.navigation.down = &first;
  Stroke(Key::Tab);
  EXPECT_EQ(SelectedName(), "Last");
}

TEST_F(NavigationTest, TabLeadsToTheBestControlOfTheNextGroup) {
  const auto addGroup = [&](const char* name, int count) {
    SceneObject& group = Add(name, {0, 0, 50, 50});
    group.Add<SelectionGroup>();
    for (int index = 0; index < count; ++index) {
      SceneObject& control = AddButton(name + std::to_string(index)).Object();
      control.SetParent(&group);
      // The priority is the index, so the last control of a group is its best: A1, C2 and D0.
      control.Add<FixedPriority>(index);
    }
    return &group;
  };
  addGroup("A", 2);
  SceneObject* unused = addGroup("B", 1);
  addGroup("C", 3);
  unused->SetActive(false);
  Begin();
  EXPECT_EQ(SelectedName(), "C2");
  // Tab goes round from the last group to the first and later passes over B, which is inactive.
  Stroke(Key::Tab);
  EXPECT_EQ(SelectedName(), "A1");
  Stroke(Key::Tab);
  EXPECT_EQ(SelectedName(), "C2");

  addGroup("D", 1);
  const auto selectedBy = [&](GamepadButton button) {
    Script().Press(button);
    Play();
    return SelectedName();
  };
  EXPECT_EQ(selectedBy(GamepadButton::RightShoulder), "D0");
  EXPECT_EQ(selectedBy(GamepadButton::LeftShoulder), "C2");
  int turned = 0;
  const auto turns = std::make_shared<InputAction>();
  turns->InputId = "Page";
  const Subscription turning = turns->Action.Listen([&](float) { ++turned; });
  // An action named Page in the active context takes the shoulder button over, so the group stays
  // the same.
  const Subscription pages = FindOnEventSystem<InputContextManager>()->ActiveContext().Actions.Add(turns);
  EXPECT_EQ(selectedBy(GamepadButton::RightShoulder), "C2") << "where it turns pages";
  EXPECT_GT(turned, 0);
}

TEST_F(NavigationTest, NoKeyLeadsToWhatHasLeftTheWindow) {
  Button& here = AddButton("Here", {100, 100, 50, 50});
  // At -60 with a height of 50 it ends at -10, just outside the window. Down stays at Here, and
  // Tab goes past its group to There.
  AddButton("Gone", {100, -60, 50, 50}).Object().Add<SelectionGroup>();
  AddButton("There", {100, 300, 50, 50}).Object().Add<SelectionGroup>();
  Begin();
  EXPECT_EQ(From(here, Key::Down), "Here");
  EXPECT_EQ(From(here, Key::Tab), "There");
}

TEST_F(NavigationTest, TabLeadsToTheGroupsOfEveryContextUnlessThatSuppressesGlobalInput) {
  // The context of Own lists neither of these buttons. This flag lets Tab reach the first;
  // Elsewhere stays out of reach, and an arrow key reaches neither.
  AddButton("Everywhere", {0, 200, 50, 50}).Object().Add<SelectionGroup>().inEveryContext = true;
  AddButton("Elsewhere", {0, 100, 50, 50}).Object().Add<SelectionGroup>();
  Button& own = AddButton("Own");
  Begin();
  Subscription context = Stack(5, {&own});
  EXPECT_EQ(SelectedName(), "Own");
  EXPECT_EQ(From(own, Key::Up), "Own");
  EXPECT_EQ(From(own, Key::Tab), "Everywhere");
  Stroke(Key::Tab);
  EXPECT_EQ(SelectedName(), "Own");
  // The same control in a context that suppresses global input: Tab now finds no way out of it.
  const Subscription question = FindOnEventSystem<InputContextManager>()->AddContext(std::make_shared<InputContext>(
      6, /*SuppressGlobalInput=*/true, [&own] { return std::vector<Selectable*>{&own}; }));
  EXPECT_EQ(From(own, Key::Tab), "Own");
}

TEST_F(NavigationTest, WhoGoesBackToAScreenFindsTheButtonSelectedThatLedOn) {
  TakeGamepad();
  Ref<SceneObject> page;
  const auto open = [&](const std::string& name, std::string_view hidden = "") {
    // Each visit is built anew, so the remembered button can't be the old object; page and button
    // names are what two visits share.
    if (page) page->DestroyNow();
    page = &Build(R"({"name": ")" + name + R"(", "rect": {"size": [400, 400]},
        "components": [{"type": "CreateHeirarchicalInputContext"}, {"type": "SelectionTrailStop"}],
        "children": [{"template": "ui/button", "name": "A"},
                     {"template": "ui/button", "name": "B", "rect": {"position": [0, -150]}},
                     {"template": "ui/button", "name": "C", "rect": {"position": [0, -300]}}]})");
    for (const auto& child : page->Children()) child->SetActive(child->Name() != hidden);
    RunFrames(3);
    return SelectedName();
  };
  EXPECT_EQ(open("Home"), "A");
  Stroke(Key::Down);
  Stroke(Key::Return);
  EXPECT_EQ(open("Page"), "A");
  Stroke(Key::Down);
  Stroke(Key::Return);
  EXPECT_EQ(open("Deeper"), "A");
  EXPECT_EQ(open("Page"), "B");
  EXPECT_EQ(open("Home"), "B");
  EXPECT_EQ(open("Page"), "A") << "it is entered anew";
  // Presses C and then B. As B is hidden on the next visit, the selection goes to C, the one
  // pressed before it.
  for (const Key key : {Key::Down, Key::Down, Key::Return, Key::Up, Key::Return}) Stroke(key);
  EXPECT_EQ(open("Page", "B"), "C") << "the last that is there";
}

}  // namespace
}  // namespace client::ui
