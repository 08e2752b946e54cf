/*
 * Plays scripted key, touch and mouse steps against a console built from its template and reads
 * the outcome from labels, clipboard, animator and announced cheats. The fixture adds the input
 * services before the console, because a tap toggle complains when it finds no
 * MultitouchInputManager. Steps wait in Script() and take effect only in Play() or in later
 * frames, so a check has to come after one of these. Other tests build smaller trees from JSON and
 * need no console.
 */
#include <thread>

#include "client/ui/client_ui_test.h"
#include "client/ui/console/command_line.h"
#include "client/ui/console/console_opening.h"
#include "client/ui/console/copy_logs.h"
#include "client/ui/console/developer_tools.h"
#include "client/ui/console/log_views.h"
#include "client/ui/input/click_dispatcher.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/input/press_filters.h"
#include "platform/animation/animator.h"

namespace client::ui {
namespace {

// Finger ids run on from firstFinger, so two calls can add fingers without a clash: (0, 3) gives
// ids 0 to 2 and (3, 1) then gives 3. A count of 0 adds none.
void putDown(InputState& input, int firstFinger, int count) {
  for (int finger = firstFinger; finger < firstFinger + count; ++finger) input.touches.push_back({.fingerID = finger});
}
void liftAll(InputState& input) {
  for (InputState::Touch& touch : input.touches) touch.phase = TouchPhase::Ended;
}

// The program's own console.
class ConsoleTest : public ClientUiTest {
 protected:
  ConsoleTest() {
    AddService<MultitouchInputManager>();
    AddService<InputManager>();
    AddService<ClickDispatcher>();
    console = &Content::Main().Load<Template>("ui/console")->Instantiate();
    // The console starts closed, so a search that left out inactive objects would find neither the
    // view nor the field.
    view = console->FindBelow<LogToRichText>(Inactive::Include);
    field = console->FindBelow<TextInput>(Inactive::Include);
    listening = console->Find<Cheats>()->OnCheat.Listen([this](const std::string& line) { cheats.push_back(line); });
    RunFrames(2);
  }

  bool IsOpen() const { return view->Object().ActiveInHierarchy(); }
  void Toggle() {
    Script().Stroke(Key::BackQuote).Wait(15);
    Play();
  }
  void Click(std::string_view button) {
    // Only direct children of the console's first child are looked at. A name that matches none of
    // them queues no click, and Play then runs without one.
    for (const auto& child : console->Children()[0]->Children())
      if (child->Name() == button) Script().Click(CenterOf(*child));
    Play();
  }
  std::vector<std::string> Lines() {
    RunFrame();
    return TextsBelow(view->Object());
  }

  SceneObject* console;
  LogToRichText* view;
  TextInput* field;
  std::vector<std::string> cheats;
  // Declared after cheats, so it is destroyed first and the listener can't write into a vector
  // that is gone.
  Subscription listening;
};

TEST_F(ConsoleTest, OpensOnItsKeyWithTheFocusAndClosesAgain) {
  EXPECT_FALSE(IsOpen());
  Toggle();
  EXPECT_TRUE(IsOpen());
  EXPECT_TRUE(field->IsFocused());
  Toggle();
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(events->Selected(), nullptr);

  Toggle();
  Click("Close");
  Script().Wait(15);
  Play();
  EXPECT_FALSE(IsOpen());
}

TEST_F(ConsoleTest, WhoWritesElsewhereMayUseItsKey) {
  auto& other = *Content::Main().Load<Template>("ui/input_field")->Instantiate(screen).Find<TextInput>();
  other.Focus();
  Toggle();
  EXPECT_FALSE(IsOpen());
}

TEST_F(ConsoleTest, AKeyCombinationFiresOnceWhenItsFirstKeyIsLetGo) {
  console->Find<ToggleParameterOnKeyPress>()->keyCombination = {Key::LeftControl, Key::K};
  Script().Stroke(Key::K).Stroke(Key::LeftControl);
  Play();
  EXPECT_FALSE(IsOpen());
  // Pressed one after the other the keys do nothing; K has to go down while Control is held. A
  // second firing would close the console again, so finding it open at the end rules that out too.
  Script().Do([](InputState& input) { input.keys.Press(Key::LeftControl); }).Stroke(Key::K);
  Script().Do([](InputState& input) { input.keys.Release(Key::LeftControl); }).Wait(15);
  Play();
  EXPECT_TRUE(IsOpen());
}

TEST_F(ConsoleTest, OnlyAShortTapOfThreeFingersFlipsIt) {
  struct Refusing final : PressFilter {
    bool Matches(const Press&) const override { return false; }
  };
  // Compares the animator parameter before and after instead of expecting a fixed value, because
  // each tap that counts leaves it flipped for the next case. The later fingers come in a step of
  // their own: (2, 1, 1) adds up to three and counts, (3, 1, 1) reaches four and doesn't, and
  // three fingers held for 30 frames are too slow.
  const auto flips = [&](int fingers, int laterFingers, int frames) {
    const bool before = console->Find<Animator>()->GetBool("ComboPressed");
    Script().Do([=](InputState& input) { putDown(input, 0, fingers); });
    Script().Do([=](InputState& input) { putDown(input, fingers, laterFingers); }).Wait(frames).Do(liftAll);
    Play();
    return console->Find<Animator>()->GetBool("ComboPressed") != before;
  };
  EXPECT_TRUE(flips(3, 0, 1));
  EXPECT_FALSE(flips(2, 0, 1));
  EXPECT_FALSE(flips(3, 1, 1));
  EXPECT_FALSE(flips(3, 0, 30));
  EXPECT_TRUE(flips(2, 1, 1));
  console->Add<Refusing>();
  EXPECT_FALSE(flips(3, 0, 1));
}

TEST_F(ConsoleTest, ShowsWhatAnyThreadLogsInTheColourOfItsKind) {
  Toggle();
  // The join makes this entry come before the next two, which is the order that the check needs.
  std::thread([] { LogWarning("from afar"); }).join();
  LogInfo("plain");
  LogError("bad");
  EXPECT_THAT(Lines(), ElementsAre("Warning: from afar", "Log: plain", "Error: bad"));
  std::vector<Color> colors;
  for (const Label* line : view->Object().FindAllBelow<Label>()) colors.push_back(line->Tint());
  EXPECT_THAT(colors, ElementsAre(view->warningColor, view->logColor, view->errorColor));

  view->SetStackTraceLevels({LogKind::Error});
  LogError("traced");
  EXPECT_THAT(Lines().back(), testing::MatchesRegex("Error: traced.+"));
  TakeComplaints();
}

TEST_F(ConsoleTest, EntriesThatAreFilteredOutHoldNoOthersUp) {
  Toggle();
  CallOperation(view->Object(), "SetLogLevels", JSON::Parse<Value>(R"(["Error"])"));
  for (int i = 0; i < 3; ++i) LogInfo("chatter");
  LogError("bad");
  // Two hundred entries are far more than the fifty lines that the view keeps. The error survives
  // only if filtered entries don't count towards that limit.
  for (int i = 0; i < 200; ++i) LogInfo("chatter");
  EXPECT_THAT(Lines(), ElementsAre("Error: bad"));
  TakeComplaints();
}

TEST_F(ConsoleTest, KeepsTheNewestFiftyLinesAndShowsTheLast) {
  // Seventy entries arrive before the console opens and ten after, numbered 0 to 79. The newest
  // fifty are 30 to 79, so entries from both phases must be in the list.
  for (int i = 0; i < 70; ++i) LogInfo("{}", i);
  Toggle();
  for (int i = 70; i < 80; ++i) LogInfo("{}", i);
  const std::vector<std::string> lines = Lines();
  ASSERT_EQ(lines.size(), 50u);
  EXPECT_EQ(lines.front(), "Log: 30");
  EXPECT_EQ(lines.back(), "Log: 79");
  EXPECT_EQ(view->Object().Children().size(), 51u);
  EXPECT_NEAR(view->Object().FindAbove<ScrollView>()->NormalizedPosition().y, 0, 1e-3);
}

TEST(LogInboxTest, OneThatNobodyEmptiesKeepsTheNewestOfEachKind) {
  SetLogToStderr(false);
  // The limit of 2 holds for each kind. A hundred infos push out 0 to 97 but leave the lone
  // warning, which still comes first as the oldest.
  LogInbox inbox(2);
  LogWarning("rare");
  for (int i = 0; i < 100; ++i) LogInfo("{}", i);
  SetLogToStderr(true);
  const auto says = [](const char* text) { return testing::Field(&LogEntry::Text, text); };
  EXPECT_THAT(inbox.Take(), ElementsAre(says("rare"), says("98"), says("99")));
  EXPECT_THAT(inbox.Take(), IsEmpty());
}

TEST_F(ConsoleTest, ItsButtonsCopyAndClear) {
  Toggle();
  LogInfo("one");
  LogWarning("two");
  Click("Copy all");
  EXPECT_EQ(device.ClipboardText(), "Log: one\nWarning: two\n");
  Click("Copy errors");
  EXPECT_EQ(device.ClipboardText(), "");

  // Raised on the dispatcher itself, eleven errors test the limit of ten: 0 drops out, 1 to 10
  // stay, and only the last brings a stack line.
  for (int i = 0; i < 11; ++i)
    console->Find<LogDispatcher>()->OnLogMessageReceived.Raise({LogKind::Error, std::to_string(i), i < 10 ? "" : "at"});
  Click("Copy errors");
  EXPECT_EQ(device.ClipboardText(), "1\n2\n3\n4\n5\n6\n7\n8\n9\n10\nat\n");

  Click("Clear");
  Click("Copy errors");
  EXPECT_EQ(device.ClipboardText(), "");
  LogInfo("anew");
  EXPECT_THAT(Lines(), ElementsAre("Log: anew"));
  TakeComplaints();
}

TEST_F(ConsoleTest, ReturnAndTheButtonRunTheLineButLeavingTheFieldDoesNot) {
  Toggle();
  // Back quote, line break and fox are dropped on the way in, which leaves "wöod". "coin" follows
  // the Return at once, so the field must be empty and still focused by then.
  Script().Type("w`ö\nod\U0001F98A").Stroke(Key::Return).Type("coin");
  Play();
  EXPECT_THAT(cheats, ElementsAre("wöod"));
  EXPECT_THAT(Lines(), ElementsAre("Log: Running cheat: wöod"));
  Click("Run");
  EXPECT_THAT(cheats, ElementsAre("wöod", "coin"));
  EXPECT_EQ(field->Text(), "");
  EXPECT_TRUE(field->IsFocused());

  device.facts.platform = PlatformKind::Android;
  Click("Run");
  EXPECT_FALSE(field->IsFocused());
}

TEST_F(ConsoleTest, TheArrowsBringBackTheLastThirtyOneLines) {
  Toggle();
  const auto after = [&](Key key) {
    Script().Stroke(key);
    Play();
    return field->Text();
  };
  // 33 lines go in but 31 are kept, so 1 and 2 are gone and Up stops at 3. Down from the newest
  // line gives an empty field.
  for (int line = 1; line <= 33; ++line) {
    field->SetText(std::to_string(line));
    after(Key::Return);
  }
  EXPECT_EQ(after(Key::Up), "33");
  EXPECT_EQ(after(Key::Down), "");
  for (int line = 33; line >= 3; --line) EXPECT_EQ(after(Key::Up), std::to_string(line));
  EXPECT_EQ(after(Key::Up), "3");
  EXPECT_EQ(after(Key::Down), "4");
}

TEST_F(ClientUiTest, ThePlainViewCutsLongEntriesShort) {
  SceneObject& tree = Build(R"({"components": [{"type": "LogDispatcher"}], "children": [
      {"template": "ui/scroll_view", "children": [{"name": "Viewport", "children": [{"name": "Content",
       "components": [{"type": "LogToText", "prototype": "Line", "scrollViewport": "..", "maxInstances": 3,
                       "fullStackLogsAndWarnings": false}],
       "add": [{"name": "Line", "components": [{"type": "Label"}]}]}]}]}]})");
  const auto times = [](int count, std::string_view text) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
  };
  // The limit is 1000 characters of message and trace together, not bytes: 1000 "ö" take 2000
  // bytes and stay whole. The kind in front and the line break don't count, so 998 x leave room
  // for two letters of the trace. A plain log loses its trace, because the tree turns full stacks
  // off for logs, and blanks at the end are trimmed.
  const std::pair<LogEntry, std::string> cases[] = {
      {{LogKind::Log, "plain \n", "trace"}, "Log: plain"},
      {{LogKind::Assert, "bad", "trace\n"}, "Assert: bad\ntrace"},
      {{LogKind::Error, times(1000, "ö"), ""}, "Error: " + times(1000, "ö")},
      {{LogKind::Error, times(1500, "ö"), "trace"}, "Error: " + times(1000, "ö") + "... TRUNCATED"},
      {{LogKind::Exception, times(998, "x"), "trace"}, "Exception: " + times(998, "x") + "\ntr... TRUNCATED"},
  };
  for (const auto& [entry, line] : cases) {
    tree.Find<LogDispatcher>()->OnLogMessageReceived.Raise(entry);
    EXPECT_EQ(TextsBelow(tree).back(), line);
  }
  LogInfo("relayed");
  RunFrames(3);
  EXPECT_THAT(TextsBelow(tree), ElementsAre(cases[3].second, cases[4].second, "Log: relayed"));
  EXPECT_NEAR(tree.FindBelow<ScrollView>()->NormalizedPosition().y, 0, 1e-3);
}

TEST_F(ClientUiTest, WhatIsMissingOrWrongInAConsoleIsTold) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"components": [{"type": "CopyLogsToClipboard"}]})", "LogDispatcher not found."},
      {R"({"components": [{"type": "ToggleParameterOnTap"}]})", "Could not find MultitouchInputManager"},
      {R"({"components": [{"type": "TextInput"}, {"type": "FilterInputWithRegex", "regexValidation": "["}]})",
       "regex_error"},
  };
  for (const auto& [tree, complaint] : cases) {
    Build(tree);
    RunFrame();
    // ElementsAre with one matcher also demands that there was no other complaint, and taking the
    // complaints empties the list for the next tree.
    EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr(complaint)));
  }
}

TEST_F(ClientUiTest, TheWatcherSwitchesItsPanelByKeyFingersAndAxes) {
  const SceneObject& panel = *Build(R"({"children": [{"name": "Panel"}], "components": [
      {"type": "ConsoleInputWatcher", "innerPanel": "Panel", "joystickAxes": ["LeftTrigger", "RightTrigger"]}]})")
                                  .Children()[0];
  const auto openAfter = [&](std::function<void(InputState&)> change) {
    Script().Do(std::move(change));
    RunFrame();
    return panel.ActiveSelf();
  };
  const auto triggers = [](float left, float right) {
    return [=](InputState& input) { input.gamepads = {{.axes = {0, 0, 0, 0, left, right}}}; };
  };
  EXPECT_FALSE(openAfter([](InputState& input) { input.keys.Press(Key::BackQuote); }));
  EXPECT_TRUE(openAfter([](InputState& input) { input.keys.Release(Key::BackQuote); }));
  EXPECT_TRUE(openAfter(triggers(1, 1)));  // triggers count only with three fingers on the screen
  // One trigger is let go so that both can be pressed afresh below, this time with three fingers
  // down.
  EXPECT_TRUE(openAfter(triggers(1, 0)));
  // Three fingers alone switch the panel too, once as they land; the frame after changes nothing
  // although they stay down.
  EXPECT_FALSE(openAfter([](InputState& input) { putDown(input, 0, 3); }));
  EXPECT_FALSE(openAfter([](InputState&) {}));
  EXPECT_TRUE(openAfter(triggers(1, 1)));
}

TEST_F(ClientUiTest, AListenerCopiesWhatItsEventTells) {
  SceneObject& field = Build(R"({"template": "ui/input_field", "components": [{"type": "CopyToClipboard"}]})");
  auto& input = *field.Find<TextInput>();
  input.OnChanged.calls = {{.object = &field, .operation = "Copy"}};
  input.SetText("Örn said \"no\"");
  EXPECT_EQ(device.ClipboardText(), "Örn said \"no\"");
}

TEST_F(ClientUiTest, DeveloperTools) {
  auto& timelord = Create("Time").Add<Timelord>();
  timelord.SetDefaultTimeScale(0.5f);
  EXPECT_EQ(Clock::Main().TimeScale(), 0.5);
  timelord.SpeedUpActive = true;
  // A request to slow down has no effect while speeding up is on, so it is made again afterwards.
  timelord.SetSlowDownActive(true);
  EXPECT_FALSE(timelord.SlowDownActive());
  timelord.SpeedUpActive = false;
  timelord.SetSlowDownActive(true);
  EXPECT_TRUE(timelord.SlowDownActive());

  EXPECT_TRUE(Build(R"({"components": [{"type": "DestroyInRelease"}]})").Destroyed());
}

}  // namespace
}  // namespace client::ui
