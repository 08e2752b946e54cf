/*
 * Checks small parts of the interface one by one: repeated input, waiting for animations, signals,
 * tabs and texts. Most tests build an object from a short JSON text, act on it, let some frames
 * pass and then compare what it shows or passes on. Texts are set in a localizer that all tests
 * share, so the tests here that add keys take them out again.
 */
#include "client/core/data/animation_signal_data.h"
#include "client/ui/animation/blocking_animation.h"
#include "client/ui/navigation/client_input_test.h"
#include "client/ui/prompts/stock_behaviours.h"
#include "client/ui/text/localized_string.h"
#include "client/ui/text/rich_text_localizer.h"
#include "client/ui/wiring/relays.h"
#include "platform/animation/animator.h"

namespace client::ui {
namespace {

using BuildingBlocksTest = ClientUiTest;

TEST_F(BuildingBlocksTest, ACooldownSwallowsWhatIsHeldButNotTurnsAndPresses) {
  auto& gate = Create("Gate").Add<InputCooldownPassThrough>();
  gate.eachPressPasses = true;
  gate.minInputThreshold = 0.8f;
  std::vector<float> passed;
  const Subscription noting = gate.inputAction.Listen([&](float value) { passed.push_back(value); });
  // The first 1 passes and the second is swallowed as held. -0.5 is below the threshold of 0.8; -1
  // and then 1 are turns and pass at once. 0.9 keeps the same direction and is swallowed.
  for (const float value : {1.0f, 1.0f, -0.5f, -1.0f, 1.0f, 0.9f}) gate.PassThrough(value);
  EXPECT_THAT(passed, ElementsAre(1, -1, 1));

  // Two frames without input count as letting go, so the next 1 is a new press. A single frame, as
  // further down, is still holding.
  RunFrames(2);
  gate.PassThrough(1);
  EXPECT_THAT(passed, ElementsAre(1, -1, 1, 1)) << "it was let go meanwhile";
  RunFrame();
  gate.PassThrough(1);
  EXPECT_THAT(passed, ElementsAre(1, -1, 1, 1)) << "it is held";
}

TEST_F(BuildingBlocksTest, StepsWaitForAClipButNotForOneThatIsMissingOrGone) {
  const auto secondsOf = [&](const char* animator, bool destroy) {
    SceneObject& object = Build(fmt::format(
        R"({{"components": [{{"type": "CanvasGroup"}}, {} {{"type": "BoolBlockingAnimation"}}]}})", animator));
    const double start = Clock::Main().Time();
    const RoutineHandle wait = Loop::Main().Start(nullptr, object.Find<BoolBlockingAnimation>()->SetAndBlock(true));
    // The object goes while the routine is already waiting for its clip, and the wait still has to
    // end.
    if (destroy) object.DestroyNow();
    // The result isn't checked here. A wait that never ends shows as about one second, which fails
    // each of the limits below.
    Loop::Main().RunUntil([&] { return wait.Ended(); }, 1);
    return Clock::Main().Time() - start;
  };
  const char* const fade = R"({"type": "Animator", "controller": "animations/fade"},)";
  EXPECT_NEAR(secondsOf(fade, false), 0.18, 0.04);
  EXPECT_LT(secondsOf(fade, true), 0.05);
  EXPECT_LT(secondsOf("", false), 0.05);
}

TEST_F(BuildingBlocksTest, SignalsOfTheDataReachTheAnimatorAndThenComeToRest) {
  SceneObject& object = Build(R"({"components": [{"type": "CanvasGroup"}, {"type": "SubscriptionProvider"},
      {"type": "Animator", "controller": "animations/dimming"}, {"type": "AnimationSignalReceiver"}]})");
  const auto signals = std::make_shared<AnimationSignalData>();
  object.Find<SubscriptionProvider>()->SetData(Compose(signals));
  for (const bool on : {true, false}) {
    signals->SetBool("Visible", on);
    RunFrames(2);
    EXPECT_EQ(object.Find<Animator>()->GetBool("Visible"), on);
  }
  // The trigger reaches the animator as true under the name that was last set to false.
  signals->SetTrigger("Visible");
  RunFrames(2);
  EXPECT_TRUE(object.Find<Animator>()->GetBool("Visible"));
  const std::uint64_t version = signals->Version();
  RunFrames(2);
  // Once the trigger has been passed on, the data must stop changing; otherwise its observers
  // would be busy in each frame.
  EXPECT_EQ(signals->Version(), version);
}

TEST_F(BuildingBlocksTest, TabsPassOverPagesThatAreOffAndStopAtTheEnds) {
  SceneObject& object = Build(R"({"components": [{"type": "PromptTabs", "tabs": ["A", "B", "C"]}], "children": [
      {"name": "A", "components": [{"type": "TabulatedPromptPage"}]},
      {"name": "B", "active": false, "components": [{"type": "TabulatedPromptPage"}]},
      {"name": "C", "components": [{"type": "TabulatedPromptPage"}]}]})");
  auto& tabs = *object.Find<PromptTabs>();
  tabs.Initialize(std::make_shared<DismissablePrompt>());
  // The page on show is the last child, so its name tells which tab is open.
  std::string shown = object.Children().back()->Name();
  for (const int direction : {-1, 1, 1, 0}) {
    tabs.ChangeTab(direction);
    shown += object.Children().back()->Name();
  }
  // A is open at first, and -1 stays there at the left end. 1 passes over B, which is off, to C,
  // and another 1 stays at C. 0 goes back to A.
  EXPECT_EQ(shown, "AACCA");
}

TEST_F(ClientInputTest, TextsNameWhatThePersonPlaysWith) {
  L::Localizer().SetPairs({{"test.hint", "Click"}, {"test.hint.touch", "Tap"}, {"test.hint.gamepad", "Press"}});
  SceneObject& hint =
      Build(R"({"components": [{"type": "Label"}, {"type": "RichTextLocalizer", "locKey": "test.hint"}]})");
  const LocalizedString prompt("test.hint");
  const auto shown = [&] {
    // The label gets two frames to follow a change of device, while the LocalizedString is asked
    // directly. Both have to agree.
    RunFrames(2);
    EXPECT_EQ(hint.Find<Label>()->Text(), prompt.DisplayText());
    return prompt.DisplayText();
  };
  EXPECT_EQ(shown(), "Tap") << "There is no mouse";
  Script().Move({10, 10});
  Play();
  EXPECT_EQ(shown(), "Click");
  Script().Tap({20, 20});
  Play();
  // A mouse that was used before doesn't count while it lies still; moving it brings "Click" back.
  EXPECT_EQ(shown(), "Tap") << "The mouse only lies there";
  Script().Move({10, 20});
  Play();
  EXPECT_EQ(shown(), "Click");
  TakeGamepad();
  EXPECT_EQ(shown(), "Press");
  L::Localizer().RemoveKeys({"test.hint", "test.hint.touch", "test.hint.gamepad"});
}

TEST_F(ClientInputTest, NoLabelCanAskForAnEndlessText) {
  // The length allowed here is the largest a 32-bit int can hold, so the data sets no real limit.
  // The label must still cut four million letters to less than one million.
  auto& label = *Build(R"({"components": [{"type": "Label", "longest": 2147483647}]})").Find<Label>();
  label.SetText(std::string(4'000'000, 'm'));
  EXPECT_LT(label.Text().size(), 1'000'000u);
}

TEST(LocalizedStringTest, ItsVersionMovesOnlyWhenAReloadChangesItsText) {
  L::Localizer().SetPairs({{"test.greeting", "Hello {0}"}});
  const LocalizedString text("test.greeting", {"Fox"});
  const std::uint64_t version = text.Version();
  L::Localizer().SetPairs({{"test.other", "Other"}});
  // The reload brought only another key, so whoever compares versions has no reason to draw this
  // text again. The next one changes the greeting itself.
  EXPECT_EQ(text.Version(), version);
  L::Localizer().SetPairs({{"test.greeting", "Hallo {0}"}});
  EXPECT_NE(text.Version(), version);
  EXPECT_EQ(text.DisplayText(), "Hallo Fox");
  L::Localizer().RemoveKeys({"test.greeting", "test.other"});
}

}  // namespace
}  // namespace client::ui
