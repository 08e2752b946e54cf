/*
 * Drives the widgets of the program's own templates with scripted mouse, touch, key and gamepad
 * input, and checks what they tell, show and select. A test puts a template on the canvas, queues
 * input with Script(), lets Play() run it and compares the outcome, often a list of recorded
 * events. Calls such as SetValue or SetText act at once while queued input waits for Play(), so
 * their order in a test matters. The fixtures for scrolling, drop-downs and text inputs each build
 * one widget and keep their subscriptions in WidgetsTest.
 */
#include "platform/device/device.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/image.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "platform/ui/state_look.h"
#include "platform/ui/text_input.h"
#include "platform/ui/ui_test.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class WidgetsTest : public UiTest {
 protected:
  // The template must contain a T, on its root or wherever Find looks, because the result is
  // dereferenced without a check.
  template <class T>
  T& AddWidget(std::string_view path, const Rect& place) {
    return *AddTemplate(path, place).Find<T>();
  }
  // Returns a list that receives each value of the event, in order.
  template <class T>
  std::vector<T>& Record(SceneEvent<T>& event) {
    // The listener shares ownership of the list, so copies of the listener still fill the same
    // one. The returned reference is good for as long as one of those copies exists.
    auto told = std::make_shared<std::vector<T>>();
    subscriptions.push_back(event.Listen([told](T value) { told->push_back(value); }));
    return *told;
  }
  SceneObject* Selected() { return events->Selected(); }

  // Lives in the base class because derived fixtures call Record in their member initializers,
  // when this vector must already exist.
  std::vector<Subscription> subscriptions;
};

// Buttons.

TEST_F(WidgetsTest, AButtonIsPressedByMouseFingerKeyAndGamepad) {
  auto& button = AddWidget<Button>("ui/button", {100, 100, 200, 60});
  int clicks = 0;
  subscriptions.push_back(button.OnClick.Listen([&] { ++clicks; }));
  RunFrame();
  const vec2 place = CenterOf(button.Object());
  Script().Click(place);
  Play();
  EXPECT_EQ(clicks, 1);
  Script().Tap(place);
  Play();
  EXPECT_EQ(clicks, 2);
  // A key press has no place on the screen, so the button has to be selected to receive it. The
  // gamepad press below relies on the same selection.
  events->Select(&button.Object());
  Script().Stroke(Key::Return);
  Play();
  EXPECT_EQ(clicks, 3);
  Script().Press(GamepadButton::South);
  Play();
  EXPECT_EQ(clicks, 4);

  // The button can't be pressed while it or a group above it isn't interactable.
  button.SetInteractable(false);
  // Each click is played before the next flag changes; otherwise both would meet the state that
  // was set last. The button's own flag is restored first, so that the second click is refused
  // because of the group alone.
  Script().Click(place);
  Play();
  button.SetInteractable(true);
  screen->Add<CanvasGroup>().interactable = false;
  Script().Click(place);
  Play();
  EXPECT_EQ(clicks, 4);
}

TEST_F(WidgetsTest, EveryClickCountsAndAPinchIsNone) {
  auto& button = AddWidget<Button>("ui/button", {100, 100, 200, 60});
  int clicks = 0;
  subscriptions.push_back(button.OnClick.Listen([&] { ++clicks; }));
  RunFrame();
  const vec2 place = CenterOf(button.Object());
  // Both clicks happen within one step. The mouse button is up before and after it, so comparing
  // the states of two frames would find no click at all.
  Script().Move(place).Do([](InputState& input) {
    for (int click = 0; click < 2; ++click) {
      input.mouseButtons.Press(InputState::MouseButton::Left);
      input.mouseButtons.Release(InputState::MouseButton::Left);
    }
  });
  Play();
  EXPECT_EQ(clicks, 2) << "in one frame";

  // Two fingers come and leave one after the other, the second at once or a while later.
  const auto lift = [](int finger) {
    // The finger is captured by value because the step runs later, in Play(), when the loop that
    // queued it has moved on.
    return [finger](InputState& input) {
      for (InputState::Touch& touch : input.touches)
        if (touch.fingerID == finger) touch.phase = TouchPhase::Ended;
    };
  };
  for (const int pause : {0, 5}) {
    for (const int finger : {0, 1})
      Script().Do([=](InputState& input) { input.touches.push_back({.fingerID = finger, .position = place}); });
    Script().Wait(2).Do(lift(0)).Wait(pause).Do(lift(1)).Wait();
    Play();
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(events->Selected(), nullptr);
  }
  // The same pinch again, but both touches come and go within a single step.
  Script().Do([=](InputState& input) {
    for (const int finger : {0, 1}) input.touches.push_back({.fingerID = finger, .position = place, .brief = true});
  });
  Script().Wait(2);
  Play();
  EXPECT_EQ(clicks, 2) << "in one frame";
  // A single tap counts again, from 2 to 3, so the pinches have left no finger behind that would
  // spoil it.
  Script().Tap(place);
  Play();
  EXPECT_EQ(clicks, 3);
}

TEST_F(WidgetsTest, AButtonLooksLikeItsState) {
  auto& button = AddWidget<Button>("ui/button", {100, 100, 200, 60});
  const auto& image = *button.Object().Find<Image>();
  const ControlStyle& style = *button.Object().Find<StateLook>()->style;
  const vec2 place = CenterOf(button.Object());
  // Runs a frame first, so that the look can catch up with the state. The expected colour and
  // picture come from the style itself, so the test still holds when somebody restyles the
  // template.
  const auto expect = [&](ControlState state) {
    RunFrame();
    EXPECT_EQ(button.State(), state);
    EXPECT_EQ(image.Tint(), style.Of(state).color) << EnumUtil::GetName(state);
    EXPECT_EQ(image.Shown(), style.Of(state).picture) << EnumUtil::GetName(state);
  };
  expect(ControlState::Normal);
  Script().Move(place);
  Play();
  expect(ControlState::Highlighted);
  // Pressing and releasing are played separately, because a whole click would be over before the
  // pressed state could be seen.
  Script().Do([](InputState& state) { state.mouseButtons.Press(InputState::MouseButton::Left); });
  Play();
  expect(ControlState::Pressed);
  Script().Do([](InputState& state) { state.mouseButtons.Release(InputState::MouseButton::Left); });
  Play();
  expect(ControlState::Highlighted);
  button.SetInteractable(false);
  expect(ControlState::Disabled);
  button.SetInteractable(true);
  events->Select(&button.Object());
  // The pointer hasn't moved away since the click, yet Selected is expected here and not
  // Highlighted.
  expect(ControlState::Selected);

  // A button that vanished under the pointer isn't highlighted when it comes back after the pointer has left.
  events->Select(nullptr);
  button.Object().SetActive(false);
  Script().Move({900, 500});
  Play();
  button.Object().SetActive(true);
  expect(ControlState::Normal);
}

// Toggles.

TEST_F(WidgetsTest, OneToggleOfAGroupIsOn) {
  auto& group = screen->Add<ToggleGroup>();
  std::vector<Toggle*> toggles;
  std::vector<std::string> told;
  for (int i = 0; i < 3; ++i) {
    Toggle& toggle = AddWidget<Toggle>("ui/radio", {100, 100 + 100.0f * static_cast<float>(i), 200, 50});
    toggle.group = &group;
    toggles.push_back(&toggle);
    subscriptions.push_back(
        toggle.OnChanged.Listen([&told, i](bool on) { told.push_back(std::to_string(i) + (on ? " on" : " off")); }));
  }
  RunFrame();
  toggles[0]->SetOn(true);
  // The exchange also empties the list, so each check sees just what was told since the one
  // before.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("0 on"));
  Script().Click(CenterOf(toggles[2]->Object()));
  Play();
  // The old toggle tells that it is off before the new one tells that it is on, so a listener
  // doesn't hear of two that are on.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("0 off", "2 on"));
  EXPECT_TRUE(toggles[2]->mark->ActiveSelf());
  EXPECT_FALSE(toggles[0]->mark->ActiveSelf());
  // The toggle that is on can't be switched off, unless the group allows it.
  toggles[2]->SetOn(false);
  EXPECT_EQ(group.Active(), toggles[2]);
  group.allowSwitchOff = true;
  toggles[2]->SetOn(false);
  toggles[2]->SetOn(false);
  // Three calls, one message: the first was refused by the group, the second switched the toggle
  // off, and the third changed nothing.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("2 off"));
}

// Sliders.

TEST_F(WidgetsTest, ASliderFollowsThePointerAndStaysWithinItsLimits) {
  auto& slider = AddWidget<Slider>("ui/slider", {100, 100, 444, 48});
  slider.maxValue = 4;
  slider.wholeNumbers = true;
  std::vector<float>& told = Record(slider.OnChanged);
  RunFrame();
  // The handle moves along 400 units, beginning half its own width from the left edge.
  Script().Drag({122, 124}, {330, 124}, 10);
  Play();
  // The 400 units cover the values 0 to 4, so one value takes 100. The drag ends 208 units from
  // the start, which is 2.08 and rounds to 2. Frames that round to the same value tell nothing.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre(1, 2));
  // As a constant expression it can be used in the lambdas below without being captured.
  constexpr auto left = InputState::MouseButton::Left;
  Script().Do([](InputState& state) { state.mouseButtons.Press(left); }).Move({230, 124});
  // The pointer moves and lets go in the same frame, and its last place must still count: 230 gave
  // 1.08, rounded to 1, and 122 gives 0.
  Script().Do([](InputState& state) {  // a slow frame
    state.mouse = {122, 124};
    state.mouseButtons.Release(left);
  });
  Play();
  EXPECT_THAT(std::exchange(told, {}), ElementsAre(1, 0));
  slider.SetValue(9);
  slider.SetValue(4.2f);
  // 9 is cut to the maximum of 4. 4.2 ends up as 4 too, which is no change, so it isn't told.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre(4));
  EXPECT_FLOAT_EQ(CenterOf(*slider.handle).x, 522);
  events->Select(&slider.Object());
  Script().Stroke(Key::Left).Stroke(Key::Left).Stroke(Key::Up);
  Play();
  // Each Left takes one whole step from 4. Up lies across the slider's direction and changes no
  // value.
  EXPECT_THAT(told, ElementsAre(3, 2));
}

// Scrolling.

class ScrollTest : public WidgetsTest {
 protected:
  ScrollTest() : view(AddWidget<ScrollView>("ui/scroll_view", {100, 100, 400, 216})) {
    for (int i = 0; i < 10; ++i) {
      SceneObject& row = view.content->CreateChild("Row");
      RectOf(row).SetSizeDelta({100, 32});
      row.Add<Image>();
    }
    // 10 rows, 9 gaps and a margin: 408, of which 200 can be seen.
    RunFrame();
  }
  // Runs from 0, with the top in view, to 208, with the bottom in view. NormalizedPosition().y
  // runs the other way, from 1 to 0.
  float Top() { return RectOf(*view.content).AnchoredPosition().y; }

  ScrollView& view;
};

TEST_F(ScrollTest, ContentIsWheeledDraggedAndThrown) {
  EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 1);
  std::vector<vec2>& told = Record(view.OnChanged);
  Script().Move({200, 200}).Wheel({0, -1});
  Play();
  EXPECT_FLOAT_EQ(Top(), view.wheelStep);
  EXPECT_EQ(told.size(), 1);
  Script().Wheel({0, -9});
  Play();
  // The wheel stops exactly at the end, 408 - 200 = 208, whereas a drag can pull the content past
  // an end for a while.
  EXPECT_FLOAT_EQ(Top(), 208);
  EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 0);

  // A drag that begins on a row moves the content with the pointer, as soon as it counts as a drag. After it ends, the
  // content slows down by itself.
  view.inertia = false;
  Script().Drag({200, 250}, {200, 150}, 10);
  Play();
  // The pointer goes down 100 units in 10 steps. The first step of 10 is used up before it counts
  // as a drag, so 90 remain: 208 - 90 = 118.
  EXPECT_FLOAT_EQ(Top(), 118);
  view.inertia = true;
  Script().Drag({200, 250}, {200, 200}, 5);
  Play();
  // Without inertia the drag would end at 118 - 40 = 78, again losing its first step of 10.
  // Anything below 77 is the throw carrying on.
  EXPECT_LT(Top(), 77);
  // Waits for a velocity of exactly zero, so the slowing down has to come to an end and not just
  // shrink for ever.
  app->MainLoop().RunUntil([&] { return view.Velocity() == vec2(0); }, 10);
  EXPECT_EQ(view.Velocity(), vec2(0));
}

TEST_F(ScrollTest, ATapThatStopsItPressesNothingInIt) {
  view.content->Add<HitArea>();
  int clicks = 0;
  subscriptions.push_back(view.content->Add<Button>().OnClick.Listen([&] { ++clicks; }));
  // The tap comes two steps after the swipe, while the content is still moving.
  Script().Swipe({150, 180}, {150, 230}, 5).Wait(2).Tap({350, 200});
  Play();
  const float stopped = Top();
  EXPECT_EQ(clicks, 0);
  Script().Wait(60).Tap({350, 200});
  Play();
  // Exactly equal after 60 steps of waiting: the first tap really stopped the content, and the
  // second, on content at rest, is a normal click.
  EXPECT_EQ(Top(), stopped);
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollTest, ItSpringsBackFromItsEnds) {
  // Without inertia, whatever moves the content after the drag is the spring.
  view.inertia = false;
  Script().Drag({200, 150}, {200, 120}, 10);
  // Checked inside the script, right after the drag, because the content may already be on its way
  // back when Play() returns. Pulling down at the top makes the position negative.
  Script().Do([&](InputState&) { EXPECT_LT(Top(), -5); });
  Play();
  EXPECT_TRUE(app->MainLoop().RunUntil([&] { return std::abs(Top()) < 0.01f; }, 2));
}

TEST_F(ScrollTest, TheBarShowsAndMovesIt) {
  ScrollBar& bar = *view.verticalBar;
  EXPECT_FLOAT_EQ(bar.Size(), 200 / 408.0f);
  EXPECT_FLOAT_EQ(bar.Value(), 1);
  bar.SetValue(0.5f);
  // Half of the 208 units that can be scrolled. The bar moves the content at once, while the bar
  // itself is read a frame after the content has moved.
  EXPECT_FLOAT_EQ(Top(), 104);
  view.SetNormalizedPosition({0, 0.25f});
  RunFrame();
  EXPECT_FLOAT_EQ(bar.Value(), 0.25f);
  // 300 units are more than the whole view is high, so the handle must stop at the end of its
  // track.
  Script().Drag(CenterOf(*bar.handle), CenterOf(*bar.handle) + vec2(0, 300), 5);
  Play();
  EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 1);
}

// The loop counts the children again on each turn, so the rows have to go at once, with
// DestroyNow. Three rows take 96 units, and gaps and margin at most the 88 they took for ten, so
// the content stays below the 200 that can be seen.
TEST_F(ScrollTest, WhatFitsDoesntMove) {
  while (view.content->Children().size() > 3) view.content->Children().back()->DestroyNow();
  RunFrame();
  view.SetNormalizedPosition({0, 0});
  Script().Move({200, 200}).Wheel({0, -3});
  Play();
  EXPECT_FLOAT_EQ(Top(), 0);
  EXPECT_FLOAT_EQ(view.verticalBar->Size(), 1);
}

// Drop-downs.

class DropdownTest : public WidgetsTest {
 protected:
  DropdownTest() : dropdown(AddWidget<Dropdown>("ui/dropdown", {100, 400, 300, 60})), told(Record(dropdown.OnChanged)) {
    // The first option is now chosen, but nothing is told: the tests' lists begin with the first
    // choice they make themselves.
    dropdown.SetOptions({"Fox", "Mouse", "Rabbit"});
    RunFrame();
  }
  // Finds a row by the text of its option. The rows belong to the open list, and arguments to
  // Script() are evaluated while it is being written, so the opening must have been played before
  // this is called. The exception fails the test.
  SceneObject& Row(std::string_view name) {
    for (Toggle* toggle : dropdown.Object().FindAllBelow<Toggle>())
      if (toggle->Name() == name) return toggle->Object();
    throw std::runtime_error("There is no such row");
  }

  // Must stay above the list, whose initializer uses it: members are initialized in the order of
  // their declaration.
  Dropdown& dropdown;
  std::vector<int>& told;
};

TEST_F(DropdownTest, AnOptionIsChosenByMouse) {
  EXPECT_EQ(dropdown.caption->Text(), "Fox");
  Script().Click(CenterOf(dropdown.Object()));
  Play();
  ASSERT_TRUE(dropdown.IsOpen());
  Script().Click(CenterOf(Row("Rabbit")));
  Play();
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_EQ(dropdown.caption->Text(), "Rabbit");
  EXPECT_THAT(told, ElementsAre(2));

  // A click elsewhere only closes the list, whatever it hits.
  Script().Click(CenterOf(dropdown.Object())).Click({900, 100});
  Play();
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_THAT(told, ElementsAre(2));
}

TEST_F(DropdownTest, TheListIsNotCutOffByWhatTheControlStandsIn) {
  // The strip is 80 units high and the control 60, with 10 left above and below, so the rows of
  // the open list have to reach beyond the clipped area.
  SceneObject& cut = Add("Cut", {50, 390, 500, 80});
  cut.Add<ClipArea>();
  dropdown.Object().SetParent(&cut);
  RectOf(dropdown).SetAnchoredPosition({10, 10});
  dropdown.Open();
  RunFrame();
  Script().Click(CenterOf(Row("Rabbit")));
  Play();
  EXPECT_THAT(told, ElementsAre(2));
}

TEST_F(DropdownTest, AnOptionIsChosenByKeys) {
  events->Select(&dropdown.Object());
  Script().Stroke(Key::Return).Wait().Stroke(Key::Down).Stroke(Key::Return);
  Play();
  EXPECT_THAT(told, ElementsAre(1));
  // The selection went into the list and must come back to the control, or the next Return would
  // not open it again.
  EXPECT_EQ(Selected(), &dropdown.Object());
  Script().Stroke(Key::Return).Wait().Stroke(Key::Down).Stroke(Key::Escape);
  Play();
  EXPECT_FALSE(dropdown.IsOpen());
  // Down had moved on to the third option, but Escape closes the list without choosing it.
  EXPECT_THAT(told, ElementsAre(1));
}

TEST_F(DropdownTest, KeysStayInAListThatTheMouseOpened) {
  // Stands to the right of the list as bait: if Right could leave the list, the keys after it
  // would go astray. Up on the first row stays there too, so that Down leads to option 1.
  AddTemplate("ui/button", {500, 300, 200, 60});
  Script().Click(CenterOf(dropdown.Object())).Stroke(Key::Right).Stroke(Key::Up).Stroke(Key::Down).Stroke(Key::Return);
  Play();
  EXPECT_THAT(told, ElementsAre(1));
}

TEST_F(DropdownTest, ALongListShowsWhatIsChosen) {
  std::vector<std::string> many;
  for (int i = 0; i < 30; ++i) many.push_back(std::to_string(i));
  dropdown.SetOptions(many);
  dropdown.SetValue(25);
  // A row counts as visible if a ray through its centre meets the row itself first. One that is
  // scrolled out of the list still exists, but isn't hit.
  const auto isVisible = [&](std::string_view name) {
    RunFrame();
    std::vector<PointerHit> hits;
    events->RaycastAll(CenterOf(Row(name)), hits);
    return TopmostHit(hits).object.Get() == &Row(name);
  };
  events->Select(&dropdown.Object());
  Script().Stroke(Key::Return);
  Play();
  EXPECT_TRUE(isVisible("25"));
  EXPECT_FALSE(isVisible("5"));
  // 20 steps up from 25 lead to 5, which was out of sight, so the list has to scroll along with
  // the selection.
  for (int i = 0; i < 20; ++i) Script().Stroke(Key::Up);
  Play();
  EXPECT_EQ(Selected(), &Row("5"));
  EXPECT_TRUE(isVisible("5"));
}

TEST_F(DropdownTest, AnOpenListLeavesNothingBehindWhenItsScreenGoes) {
  SceneObject& screen = Add("Screen", {50, 390, 500, 80});
  dropdown.Object().SetParent(&screen);
  dropdown.Open();
  RunFrame();
  screen.Destroy();
  RunFrame();
  std::vector<PointerHit> hits;
  // This place is far from the list, but while a list is open a click here closes it, so whatever
  // catches such clicks would show up if it had stayed behind.
  events->RaycastAll({900, 100}, hits);
  EXPECT_THAT(hits, IsEmpty()) << "nobody could click on anything any more";
}

TEST_F(DropdownTest, ValuesStayWithinTheOptions) {
  dropdown.SetValue(7);
  dropdown.SetValue(2);
  dropdown.SetValue(-5);
  EXPECT_EQ(dropdown.caption->Text(), "");
  // 7 is cut to the last index, 2, so setting 2 changes nothing. Negative values become -1, which
  // means that nothing is chosen and leaves the caption empty.
  EXPECT_THAT(told, ElementsAre(2, -1));
}

// Text inputs.

class DigitsOnly final : public Component, public CharacterCheck {
 public:
  // Returns the character to insert, or 0 to refuse it.
  char32_t Check(const std::string&, std::size_t, char32_t character) override {
    return character >= '0' && character <= '9' ? character : 0;
  }
};

class TextInputTest : public WidgetsTest {
 protected:
  TextInputTest()
      : input(AddWidget<TextInput>("ui/input_field", {100, 300, 400, 60})),
        changes(Record(input.OnChanged)),
        ends(Record(input.OnEndEdit)) {
    RunFrame();
  }
  // Leaves the key down for the steps that follow, so that strokes can be combined with it until
  // Release is queued.
  void Hold(Key key) {
    Script().Do([key](InputState& state) { state.keys.Press(key); });
  }
  void Release(Key key) {
    Script().Do([key](InputState& state) { state.keys.Release(key); });
  }

  // Declared before the two lists because their initializers take its events.
  TextInput& input;
  std::vector<std::string>& changes;
  std::vector<std::string>& ends;
};

TEST_F(TextInputTest, AFieldIsTypedIntoAndSubmitted) {
  std::vector<std::string>& submits = Record(input.OnSubmit);
  Script().Click(CenterOf(input.Object())).Type("Füx").Stroke(Key::Left).Stroke(Key::Backspace).Type("o");
  Play();
  EXPECT_TRUE(input.IsFocused());
  EXPECT_EQ(input.Text(), "Fox");
  // Left puts the caret before the x, and Backspace then removes the whole ü, although it takes
  // two bytes in UTF-8. Each letter and each deletion is told separately.
  EXPECT_THAT(changes, ElementsAre("F", "Fü", "Füx", "Fx", "Fox"));
  EXPECT_THAT(ends, IsEmpty());
  Script().Stroke(Key::Return);
  Play();
  EXPECT_FALSE(input.IsFocused());
  EXPECT_THAT(submits, ElementsAre("Fox"));
  EXPECT_THAT(ends, ElementsAre("Fox"));
}

TEST_F(TextInputTest, KeysAndLettersOfOneFrameKeepTheirOrder) {
  input.Focus();
  Script().Do([](InputState& state) {
    state.typed += "12";
    state.Strike(Key::Backspace);
    state.typed += "34";
    state.Strike(Key::Return);
    state.typed += "5";
  });
  Play();
  // Backspace takes the 2 and not the 4, and the 5 comes after Return has ended the typing, so it
  // is dropped.
  EXPECT_EQ(input.Text(), "134");
}

TEST_F(TextInputTest, KeysThatAreUpByTheEndOfTheFrameHaveStillBeenPressedTogether) {
  input.SetText("Fox");
  input.Focus();
  Script().Do([](InputState& state) {
    state.keys.Press(Key::LeftControl);
    state.Strike(Key::A);
    state.keys.Release(Key::LeftControl);
  });
  Play();
  // Control is up again when the frame ends, so the field has to go by the order of the key events
  // and not by which keys are down now.
  EXPECT_EQ(input.MarkedText(), "Fox");
}

TEST_F(TextInputTest, AHeldArrowStaysInTheField) {
  AddTemplate("ui/button", {0, 300, 80, 60});
  input.Focus();
  Script().Type("ab").Hold(Key::Left, 5).Type("c");
  Play();
  // Five steps of holding move the caret once, to between a and b. The button on the left is where
  // the selection would go if the arrow left the field.
  EXPECT_EQ(input.Text(), "acb");
}

TEST_F(TextInputTest, AClickElsewhereEndsTheTypingAndEscapeTakesItBack) {
  input.SetText("Fox");
  Script().Click(CenterOf(input.Object())).Type("es").Click({900, 100});
  Play();
  EXPECT_THAT(ends, ElementsAre("Foxes"));
  Script().Click(CenterOf(input.Object())).Type("!").Stroke(Key::Escape);
  Play();
  // Escape ends the edit as well, so it is told a second time, with the text as it was before the
  // exclamation mark.
  EXPECT_THAT(ends, ElementsAre("Foxes", "Foxes"));
}

TEST_F(TextInputTest, OneThatGoesWhileSomebodyTypesTellsNobody) {
  input.Focus();
  ASSERT_TRUE(input.IsFocused());
  input.Object().DestroyNow();
  EXPECT_THAT(ends, IsEmpty());
}

TEST_F(TextInputTest, WhatIsMarkedIsReplaced) {
  input.SetText("The old mill");
  input.Focus();
  Script().Stroke(Key::End);
  Hold(Key::LeftShift);
  Hold(Key::LeftControl);
  Script().Stroke(Key::Left);
  Release(Key::LeftControl);
  Release(Key::LeftShift);
  Script().Wait();
  Play();
  // Control makes the arrow go back a whole word, and Shift marks what it passes.
  EXPECT_EQ(input.MarkedText(), "mill");
  Script().Type("oak");
  Play();
  EXPECT_EQ(input.Text(), "The old oak");
  input.SetMarked(0, 4);
  Script().Stroke(Key::Delete);
  Play();
  EXPECT_EQ(input.Text(), "old oak");
}

TEST_F(TextInputTest, TextIsCopiedAndPasted) {
  const TemporaryFolder home;
  // The folder is declared first, so it is still there when the device is destroyed.
  Device device({.home = home.Path()});
  input.SetText("The old mill");
  input.Focus();
  input.SetMarked(4, 8);
  // Control isn't released again in this test, so all the strokes below are shortcuts.
  Hold(Key::LeftControl);
  Script().Stroke(Key::X).Stroke(Key::End).Stroke(Key::V).Stroke(Key::V);
  Play();
  // The mark from 4 to 8 covers "old " with its space. Cutting it leaves "The mill", and two
  // pastes at the end add it twice.
  EXPECT_EQ(input.Text(), "The millold old ");
  // A text from another program may contain anything.
  device.SetClipboardText("\xC3");
  Script().Stroke(Key::A).Stroke(Key::V);
  Play();
  EXPECT_EQ(input.Text(), "\uFFFD");
  device.SetClipboardText("a\r\nb\r\n");
  // The text is a single character by now, so 16 lies far past its end; the mark is limited to
  // what is there.
  input.SetMarked(0, 16);
  Script().Stroke(Key::V).Stroke(Key::A).Stroke(Key::C);
  Play();
  // A line break becomes one space in a field with a single line, and the break at the end is
  // dropped.
  EXPECT_EQ(input.Text(), "a b");
  EXPECT_EQ(device.ClipboardText(), "a b");
  // Only the beginning is pasted, because a whole log would be one picture, thousands of windows wide.
  device.SetClipboardText(std::string(100'000, 'x'));
  Script().Stroke(Key::A).Stroke(Key::V);
  Play();
  EXPECT_EQ(input.Text(), std::string(1000, 'x'));
  // A password can't be copied.
  input.password = true;
  device.SetClipboardText("");
  Script().Stroke(Key::C);
  Play();
  EXPECT_EQ(device.ClipboardText(), "");
}

TEST_F(TextInputTest, ACheckMayRefuse) {
  input.check = &input.Object().Add<DigitsOnly>();
  input.Focus();
  Script().Type("1a2 3");
  Play();
  EXPECT_EQ(input.Text(), "123");
  // Refused characters are no change, so nothing is told for the letter or the space.
  EXPECT_THAT(changes, ElementsAre("1", "12", "123"));
}

TEST_F(TextInputTest, APasswordShowsAsDots) {
  input.password = true;
  input.SetText("Fü");
  // One dot for each character, not for each byte: the ü takes two bytes.
  EXPECT_EQ(input.label->Text(), "••");
  input.Focus();
  Script().Stroke(Key::Right).Stroke(Key::Backspace);
  Play();
  EXPECT_EQ(input.Text(), "F");
  // Two clicks mark the whole password, because nobody sees its words. Slow clicks count as well.
  input.SetText("my fox");
  const vec2 middle = CenterOf(input.Object());
  Script().Drag(middle, middle, 20).Drag(middle, middle, 20).Type("F");
  Play();
  EXPECT_EQ(input.Text(), "F");
  for (const bool isFinger : {false, true}) {
    input.SetText("my fox");
    // The second click may land a little beside the first, and a finger is allowed to miss by more
    // than a mouse.
    const vec2 beside = middle + vec2(isFinger ? 40 : 15, 0);
    // Keeps the clicks of the previous round from counting together with these.
    Script().Wait(60);
    isFinger ? Script().Tap(middle).Wait(5).Tap(beside) : Script().Click(middle).Wait(5).Click(beside);
    Script().Type("F");
    Play();
    EXPECT_EQ(input.Text(), "F") << "finger: " << isFinger;
  }
}

TEST_F(TextInputTest, ThePointerPlacesTheCaret) {
  input.SetText("wwww");
  RunFrame();
  const float width = input.label->RenderedSize().x;
  // A point 20 units below the origin of the text, so that it lies within the first line.
  const vec2 start = vec2(TransformOf(*input.label).PointToWorld(vec3(input.label->TextOrigin(), 0))) - vec2(0, 20);
  const auto at = [&](float fraction) { return start + vec2(width * fraction, 0); };
  Script().Drag(at(0.3f), at(0.3f) + vec2(8, 0)).Type("m");
  Play();
  // Each letter is a quarter of the width. 0.3 is nearest to the edge at 0.25, so the m goes in
  // after the first letter. Moving by 8 units is still a click and marks nothing.
  EXPECT_EQ(input.Text(), "wmwww");
  input.SetText("wwww");
  Script().Drag(at(0.1f), at(0.8f));
  Play();
  // 0.1 is nearest to the edge at 0 and 0.8 to the one at 0.75, which makes three letters.
  EXPECT_EQ(input.MarkedText(), "www");
  // The hand trembles during the second click.
  input.SetText("ww ww");
  RunFrame();
  // The width is still that of four letters, so 0.4 of it is 1.6 letters. Counted back from the
  // end of the new text, that lies inside the second word.
  const vec2 word = at(-0.4f) + vec2(input.label->RenderedSize().x, 0);
  Script().Wait(60).Click(word).Drag(word, word + vec2(8, 0));
  Play();
  EXPECT_EQ(input.MarkedText(), "ww");
}

TEST_F(TextInputTest, WhoeverClicksAgainElsewhereOnlyMovesTheCaret) {
  input.SetText("ww ww");
  RunFrame();
  const vec2 start = vec2(TransformOf(*input.label).PointToWorld(vec3(input.label->TextOrigin(), 0))) - vec2(0, 20);
  // Just inside the two ends of the text, in different words and far apart.
  const vec2 first = start + vec2(4, 0), second = start + vec2(input.label->RenderedSize().x - 4, 0);
  for (const bool isFinger : {false, true}) {
    SCOPED_TRACE(isFinger);
    Script().Wait(60);
    isFinger ? Script().Swipe(first, first, 5) : Script().Drag(first, first, 5);
    Script().Wait(12);
    isFinger ? Script().Tap(second) : Script().Click(second);
    Play();
    EXPECT_EQ(input.MarkedText(), "");
  }
}

TEST_F(TextInputTest, ALongTextMovesWithTheCaret) {
  input.Focus();
  input.SetText("The old mill burns, and nobody has seen the miller since the bells rang.");
  RunFrame();
  // Setting the text leaves the caret at its end, so the label has to slide to the left to keep it
  // in view.
  EXPECT_LT(RectOf(*input.label).AnchoredPosition().x, -100);
  Script().Stroke(Key::Home);
  Play();
  EXPECT_EQ(RectOf(*input.label).AnchoredPosition().x, 0);
}

TEST_F(TextInputTest, LinesAreWalkedUpAndDown) {
  input.multiLine = true;
  input.Focus();
  Script().Type("one").Stroke(Key::Return).Type("two").Stroke(Key::Return).Type("three").Stroke(Key::Up).Type("!");
  Play();
  // The caret comes from the end of "three", but the line above has just three letters, so it
  // stops at their end. With several lines, Return starts a new one and doesn't submit.
  EXPECT_EQ(input.Text(), "one\ntwo!\nthree");
  Script().Stroke(Key::Home).Type("?");
  Play();
  EXPECT_EQ(input.Text(), "one\n?two!\nthree");
}

// Keys and gamepads.

TEST_F(WidgetsTest, DirectionsLeadToTheNearestControl) {
  // a b
  // c   d
  auto& a = AddWidget<Button>("ui/button", {100, 400, 100, 50});
  auto& b = AddWidget<Button>("ui/button", {300, 400, 100, 50});
  auto& c = AddWidget<Button>("ui/button", {100, 200, 100, 50});
  auto& d = AddWidget<Button>("ui/button", {600, 200, 100, 50});
  RunFrame();
  struct Case {
    Selectable* from;
    MoveDirection direction;
    Selectable* to;
  };
  const auto check = [](std::initializer_list<Case> cases) {
    // The loop takes references into the list, so the difference of the addresses is the index of
    // the case that failed.
    for (const Case& each : cases) EXPECT_EQ(each.from->Neighbour(each.direction), each.to) << &each - cases.begin();
  };
  // Measured between centres, b is nearer to c than d is, but d lies straight to the right and
  // wins. Nothing lies straight below b, so the closer one, c, is taken.
  check({{&a, MoveDirection::Right, &b},
         {&a, MoveDirection::Down, &c},
         {&a, MoveDirection::Left, nullptr},
         {&c, MoveDirection::Right, &d},
         {&b, MoveDirection::Down, &c}});
  // With c out of the way, d finds b on its left. Horizontal leaves a without a way down, and
  // Explicit knows only the links that were set, even one up to d, which lies below.
  c.SetInteractable(false);
  a.navigation.mode = NavigationMode::Horizontal;
  b.navigation.mode = NavigationMode::Explicit;
  b.navigation.up = &d;
  check({{&a, MoveDirection::Right, &b},
         {&a, MoveDirection::Down, nullptr},
         {&b, MoveDirection::Up, &d},
         {&b, MoveDirection::Down, nullptr},
         {&d, MoveDirection::Left, &b}});
}

TEST_F(UiTest, AFieldTellsHowItsKeyboardWasLeft) {
  auto& field = *AddTemplate("ui/input_field", {100, 100, 300, 60}).Find<TextInput>();
  EXPECT_EQ(field.Status(), KeyboardStatus::Unused);
  // Stored as functions so that the input is queued after the field has been focused, once for
  // each way of leaving it.
  const std::pair<std::function<void()>, KeyboardStatus> cases[] = {
      {[&] { Script().Stroke(Key::Return); }, KeyboardStatus::Done},
      {[&] { Script().Stroke(Key::Escape); }, KeyboardStatus::Canceled},
      {[&] { Script().Click({900, 500}); }, KeyboardStatus::LostFocus}};
  for (const auto& [leave, status] : cases) {
    field.Focus();
    EXPECT_EQ(field.Status(), KeyboardStatus::Typing);
    leave();
    Play();
    EXPECT_EQ(field.Status(), status);
  }
}

}  // namespace
}  // namespace platform
