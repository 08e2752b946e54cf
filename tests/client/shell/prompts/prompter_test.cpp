/*
 * Shows prompts through the prompters of several scopes and answers them with scripted clicks,
 * keys and gamepad buttons. A prompt is a shared object that carries its own result, while
 * DisplayKavonPrompt is a routine that shows it and ends once it is over. The tests therefore
 * start the routine, settle, give input, settle again and then read the prompt, the number of
 * instances and whether input is blocked.
 */
#include <utility>

#include "client/shell/prompts/prompting_test.h"
#include "client/shell/prompts/vignette.h"
#include "platform/ui/button.h"
#include "support/inspection/flaws.h"

namespace client::shell {
namespace {

using PrompterTest = PromptingTest;

// The routine shares ownership of the question, so it can read the result after the display has
// ended. The answer is written through a plain pointer, which must outlive the routine, and stays
// untouched if the routine is stopped before that.
Steps<Wait> askToLeave(std::optional<bool>* answer) {
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("Leave the match?");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  *answer = question->Result;
}

TEST_F(PrompterTest, AFlowReadsTheAnswerHoweverItWasGiven) {
  const auto tap = [&](std::string_view path) { Script().Tap(CenterOf(*FindObject(path))); };
  // With the keyboard it takes two strokes of Left to get to Deny, with the gamepad only one,
  // which starts on Confirm.
  const std::pair<std::function<void()>, bool> ways[] = {
      {[&] { Click("Buttons/Confirm"); }, true},
      {[&] { Click("Buttons/Deny"); }, false},
      {[&] { Script().Stroke(Key::Return); }, true},  // presses the orange button
      {[&] { Script().Stroke(Key::Escape); }, false},
      {[&] { Script().Stroke(Key::Left).Stroke(Key::Left).Stroke(Key::Return); }, false},
      {[&] { Script().Press(GamepadButton::South); }, true},
      {[&] { Script().Press(GamepadButton::Left).Press(GamepadButton::South); }, false},
      {[&] { Script().Press(GamepadButton::East); }, false},
      {[&] { tap("Buttons/Confirm"); }, true},
  };
  for (int way = 0; const auto& [answerIt, expected] : ways) {
    SCOPED_TRACE(way++);
    // Starts empty, so a question that nobody answered can't pass for a No.
    std::optional<bool> answer;
    Execute(askToLeave(&answer));
    Settle();
    EXPECT_THAT(TextsBelow(*prompters), ElementsAre("Leave the match?", "No", "Yes"));
    answerIt();
    Play();
    Settle();
    EXPECT_EQ(answer, expected);
    EXPECT_EQ(Instances(), 0u);
  }
}

TEST_F(PrompterTest, TheClickThatOpensAQuestionDoesntAnswerItHoweverOftenItIsRepeated) {
  std::optional<bool> answer;
  Execute(askToLeave(&answer));
  Settle();
  // The first question is opened only to learn where Confirm will lie, and is then denied.
  const vec2 confirm = CenterOf(*FindObject("Buttons/Confirm"));
  Click("Buttons/Deny");
  Settle();
  // Half the size is taken off each coordinate, which centres the button on the spot where Confirm
  // appears. A second click there would hit Confirm if it counted.
  Button& leave = *AddTemplate("ui/button", {confirm.x - 50, confirm.y - 25, 100, 50}).Find<Button>();
  const Subscription asking = leave.OnClick.Listen([&] { Execute(askToLeave(&answer)); });
  // The pauses range from a quick double click to 0.4, the last with presses that are held for 20
  // frames. None of these second clicks may answer, yet one made after settling must.
  for (const auto [pause, frames] : {std::pair(0.02, 1), {0.1, 1}, {0.15, 1}, {0.2, 1}, {0.4, 20}}) {
    SCOPED_TRACE(pause);
    answer.reset();
    Script().Drag(confirm, confirm, frames);
    Play();
    RunFor(pause);
    Script().Drag(confirm, confirm, frames);
    Play();
    Settle();
    EXPECT_EQ(answer, std::nullopt);
    Script().Click(confirm);
    Play();
    Settle();
    EXPECT_EQ(answer, true);
  }
  // A click that comes while the question opens doesn't keep the next one from counting.
  answer.reset();
  // The first click opens the question, the second comes 0.1 later and is ignored, and the third,
  // 0.4 after that, answers. An ignored click must not start the waiting time anew.
  for (const double pause : {0.1, 0.4, 1.0}) {
    Script().Click(confirm);
    Play();
    RunFor(pause);
  }
  EXPECT_EQ(answer, true);
}

TEST_F(PrompterTest, AnOpenQuestionGoesWithThoseWhoAskItAndAnAnsweredOneClosesByItself) {
  for (const bool isAnswered : {false, true}) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("Leave the match?");
    const RoutineHandle asking = Execute(DisplayKavonPrompt(KavonModalScope::Application, question));
    Settle();
    if (isAnswered) question->Resolve(true);
    asking.Stop();
    // Stopping the routine removes an open question at once. An answered one is already closing,
    // so its instance remains until that has finished.
    EXPECT_EQ(Instances(), isAnswered ? 1u : 0u);
    Settle();
    EXPECT_EQ(Instances(), 0u);
  }
}

TEST_F(PrompterTest, SpinnersStackAndAQuestionWaitsForBoth) {
  KavonGenericPrompter& prompter = *KavonGenericPrompter::For(modals);
  int beginnings = 0;
  const Subscription counting = prompter.onNewPromptingStarted.Listen([&] { ++beginnings; });
  const auto lower = Show<Spinner>(modals), upper = Show<Spinner>(modals);
  const auto question = Show<ConfirmOrDenyPrompt>(modals, "?");
  // Input is blocked while the spinners open, and a prompt counts as seen only when that is over.
  EXPECT_TRUE(InputIsBlocked());
  EXPECT_FALSE(upper->TheySeenMe);
  Settle();
  EXPECT_FALSE(InputIsBlocked());
  EXPECT_TRUE(upper->TheySeenMe);
  // Index 1 puts the background above the lower spinner and below the upper one.
  EXPECT_EQ(prompter.modalBackground->SiblingIndex(), 1u);

  lower->Stop();
  Settle();
  EXPECT_EQ(prompter.CurrentPrompt(), upper.get());
  // The single instance is the upper spinner: the question has none yet, and both spinners
  // together counted as one beginning.
  EXPECT_EQ(Instances(), 1u);
  EXPECT_EQ(beginnings, 1);

  upper->Stop();
  Settle();
  EXPECT_EQ(prompter.CurrentPrompt(), question.get());
  EXPECT_EQ(beginnings, 2);
}

TEST_F(PrompterTest, AQuestionThatIsTakenBackWhileItWaitsNeverOpens) {
  const auto first = Show<ConfirmOrDenyPrompt>(modals, "?");
  const auto waiting = Show<ConfirmOrDenyPrompt>(modals, "Really?");
  Settle();
  // Resolved before the first question is, so it is already settled when its turn comes and must
  // be passed over.
  waiting->Resolve(false);
  first->Resolve(true);
  Settle();
  EXPECT_FALSE(waiting->TheySeenMe);
  EXPECT_EQ(Instances(), 0u);
}

TEST_F(PrompterTest, TheBackgroundFollowsThePromptOnTopAndStopsPointers) {
  int clicks = 0;
  const Subscription counting =
      AddTemplate("ui/button", {0, 0, 100, 50}).Find<Button>()->OnClick.Listen([&] { ++clicks; });
  // Clicks the middle of the button. The counter is set back to 0 with each call, so the calls
  // don't affect one another.
  const auto reachesButton = [&] {
    Settle();
    Script().Click({50, 25});
    Play();
    return std::exchange(clicks, 0) == 1;
  };
  const auto lower = std::make_shared<FlavoredSpinner>(PromptFlavors::SaveIcon);
  // This spinner asks for no background, so clicks pass through. One with a background on top
  // stops them, and when it goes the setting of the lower one applies again.
  Execute(DisplayKavonPrompt(modals, lower, {.ShowModalBG = false}));
  EXPECT_TRUE(reachesButton());
  const auto upper = Show<FlavoredSpinner>(modals, PromptFlavors::SaveIcon);
  EXPECT_FALSE(reachesButton());
  upper->Stop();
  EXPECT_TRUE(reachesButton());
  // Stopped before it has settled, and the lower one right after it, so neither may leave a
  // background behind.
  Show<FlavoredSpinner>(modals, PromptFlavors::SaveIcon)->Stop();
  lower->Stop();
  Settle();
  EXPECT_TRUE(reachesButton());

  const auto ask = [] { return Execute(DisplayKavonPrompt(modals, std::make_shared<ConfirmOrDenyPrompt>("?"))); };
  // The second question waits behind the first. Both are stopped without a frame between them, so
  // the background must not stay for the one that never opened.
  const RoutineHandle first = ask(), waiting = ask();
  EXPECT_FALSE(reachesButton());
  first.Stop();
  waiting.Stop();
  EXPECT_TRUE(reachesButton());
}

TEST_F(PrompterTest, OnePrompterMayServeAllAndEndWithAnAnimationOfItsOwn) {
  // The usual prompters have to be gone at once, or they would serve the scopes instead of the one
  // built here.
  prompters->DestroyNow();
  SceneObject& own = Build(R"({"name": "Prompter", "children": [{"name": "End", "components": [
      {"type": "CanvasGroup"}, {"type": "Animator", "controller": "gallery/answered"}, {"type": "TriggeredBlockingAnimation", "triggerName": "Close"}]}],
      "components": [{"type": "KavonGenericPrompter", "scope": "Menus", "allowNoScope": true, "blockingCloseAnim": "End"}]})");
  EXPECT_EQ(KavonGenericPrompter::For(KavonModalScope::Curtain), own.Find<KavonGenericPrompter>());
  // Neither scope is the prompter's own; allowNoScope lets it serve them, and both spinners land
  // in the same stack.
  const auto first = Show<Spinner>(KavonModalScope::Settings), last = Show<Spinner>(KavonModalScope::Curtain);
  Settle();
  // Another spinner is still open, so the closing animation doesn't run yet.
  first->Stop();
  Settle();
  EXPECT_FALSE(InputIsBlocked());
  last->Stop();
  Settle();
  // The closing animation outlasts one Settle and blocks input until it ends, hence the two
  // further calls.
  EXPECT_TRUE(InputIsBlocked());
  Settle();
  Settle();
  EXPECT_FALSE(InputIsBlocked());
  // The old object was destroyed at the start, so the fixture's pointer gets a live one again.
  prompters = &Lasting("prompts/prompters");
}

TEST_F(PrompterTest, OnlyTheFrontMostPromptHearsTheBackKey) {
  // Shown first and still in front of the next one: the scope decides, not the order of showing.
  const auto front = Show<FlavoredDismissablePrompt>(KavonModalScope::Settings, "Front");
  const auto behind = Show<FlavoredDismissablePrompt>(modals, "Behind");
  const auto curtain = Show<Spinner>(KavonModalScope::Curtain);
  const auto goBack = [&] {
    Settle();
    Stroke(Key::Escape);
    return std::pair(front->Resolved(), behind->Resolved());
  };
  // The spinner on the curtain can't be dismissed, but it still keeps the key from the prompts
  // behind it.
  EXPECT_EQ(goBack(), std::pair(false, false));
  curtain->Stop();
  EXPECT_EQ(goBack(), std::pair(true, false));
  EXPECT_EQ(goBack(), std::pair(true, true));
}

TEST_F(PrompterTest, ATextIsTakenOnlyWhenItIsValidAndEscapeFirstEndsTheTyping) {
  const auto ask = [&] {
    const auto prompt = std::make_shared<TextPrompt>("Your name?");
    prompt->CancelLabel = "prompt.button.cancel";
    prompt->TextValidateFunc = [](const std::string& text) { return text.size() > 2; };
    Execute(DisplayKavonPrompt(modals, prompt));
    Settle();
    Click("Content/Field");
    return prompt;
  };
  const auto answered = ask();
  // Two characters fail the check for more than two, so Return leaves the prompt open. With the x
  // added, "Fox" has three and is taken.
  Script().Type("Fo");
  Stroke(Key::Return);
  EXPECT_FALSE(answered->Resolved());
  EXPECT_FALSE(FindObject("Buttons/Submit")->Find<Button>()->IsInteractable());
  Click("Content/Field");
  // End moves the caret behind "Fo" wherever the click has put it.
  Script().Stroke(Key::End).Type("x");
  Stroke(Key::Return);
  EXPECT_EQ(answered->Result, "Fox");

  const auto cancelled = ask();
  Stroke(Key::Escape);
  EXPECT_FALSE(cancelled->Resolved());
  Stroke(Key::Escape);
  EXPECT_TRUE(cancelled->WasDismissed());

  const auto leftByGamepad = ask();
  // The same two steps hold for the gamepad: the first East ends the typing, the second dismisses
  // the prompt.
  TakeGamepad();
  Script().Press(GamepadButton::East);
  Play();
  EXPECT_FALSE(leftByGamepad->Resolved());
  Script().Press(GamepadButton::East);
  Play();
  EXPECT_TRUE(leftByGamepad->WasDismissed());
}

TEST_F(PrompterTest, WhatCannotBeShownHoldsNobodyUp) {
  struct Unheard final : IPrompt {};
  EXPECT_TRUE(Execute(DisplayKavonPrompt(modals, std::make_shared<Unheard>())).Ended());
  EXPECT_FALSE(KavonGenericPrompter::For(modals)->IsPrompting());

  const auto open = Show<FlavoredDismissablePrompt>(modals, "Open");
  const auto waiting = std::make_shared<FlavoredDismissablePrompt>("Waiting");
  const RoutineHandle wait = Execute(DisplayKavonPrompt(modals, waiting));
  // The open prompt gets resolved, the waiting one doesn't, but the routine that waits for it must
  // end all the same.
  prompters->Destroy();
  RunFrames(2);
  EXPECT_TRUE(open->Resolved());
  EXPECT_FALSE(waiting->Resolved());
  EXPECT_TRUE(wait.Ended());
  EXPECT_FALSE(InputIsBlocked());

  // No prompter is left to show the spinner. The command runs nevertheless and keeps its own error
  // code 7.
  const FailablePtr spun = std::make_shared<FallThroughCommand>(ErrorInfo(7)) | WithSpinner(modals, nullptr, true);
  Execute(spun);
  EXPECT_TRUE(spun->Completed());
  EXPECT_EQ(spun->Status().Code, 7);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("failed for prompt Unheard"),
                                            HasSubstr("No such prompter exists with scope MenusModals")));
}

// Notes on its first step whether the spinner has been seen, then throws a frame later, when the
// spinner is already in place and has to be removed.
Steps<Wait> failLater(const Spinner* spinner, bool* wasCovered) {
  *wasCovered = spinner->TheySeenMe;
  co_yield NextFrame{};
  throw std::runtime_error("broken");
}

TEST_F(PrompterTest, ASpinnerCoversTheStepsAndGoesWhenTheyThrow) {
  const auto spinner = std::make_shared<Spinner>();
  bool wasCovered = false;
  const RoutineHandle flow = Execute(failLater(spinner.get(), &wasCovered) | WithSpinner(modals, spinner, true));
  Settle();
  EXPECT_TRUE(wasCovered);
  EXPECT_TRUE(flow.Ended());
  EXPECT_EQ(Instances(), 0u);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken")));
}

// Borrows the template of another prompt through its lookup tag, so that it needs none of its own.
// Only the backdrop differs from menu to menu.
struct TestMenu final : KavonTopLevelMenuPrompt {
  explicit TestMenu(std::string backdrop) : backdrop(std::move(backdrop)) {
    TemplateLookupTags = {"FlavoredDismissablePrompt"};
  }
  std::string SceneName() const override { return backdrop; }
  std::string backdrop;
};

TEST_F(PrompterTest, MenusReplaceEachOtherAndTheirBackdrops) {
  Write("wood.json", R"({"objects": [{"name": "Wood", "components": [{"type": "DismissablePromptBehaviour"}]}]})");
  Write("lake.json", R"({"objects": [{"name": "Lake"}]})");
  // Makes the two files available as "backdrops/wood" and "backdrops/lake", and is held because
  // scenes are loaded from there until the end of the test.
  const Subscription mounted = Content::Main().Mount("backdrops", folder);
  const auto first = Show<TestMenu>(KavonModalScope::Menus, "backdrops/wood");
  Settle();
  EXPECT_TRUE(first->SceneLoaded);

  const auto second = Show<TestMenu>(KavonModalScope::Menus, "backdrops/wood");
  EXPECT_TRUE(first->Resolved());
  EXPECT_EQ(Instances(), 2u) << "It opens at once, without a fade";
  Settle();
  // The backdrop is the same, so it is kept and not loaded again. Its behaviour must now point to
  // the new prompt, since the first one is already resolved.
  EXPECT_FALSE(second->SceneLoaded);
  EXPECT_EQ(FindObject("/Wood")->Find<DismissablePromptBehaviour>()->Prompt(), second.get());

  const auto third = Show<TestMenu>(KavonModalScope::Menus, "backdrops/lake");
  EXPECT_TRUE(FindObject("/Wood")) << "Not before the fade covers it";
  Settle();
  EXPECT_FALSE(FindObject("/Wood"));
  EXPECT_TRUE(FindObject("/Lake"));

  // A question isn't a menu: it ends the open menu too, but doesn't open beside it.
  const auto question = Show<ConfirmOrDenyPrompt>(KavonModalScope::Menus, "?");
  EXPECT_TRUE(third->Resolved());
  EXPECT_EQ(Instances(), 1u) << "It waits until the menu has closed";
  Settle();
  EXPECT_TRUE(question->TheySeenMe);
}

TEST_F(PrompterTest, TheStockPromptsSayWhatTheyShouldWithoutAFlaw) {
  const auto flavored = [](const char* flavor) {
    auto question = std::make_shared<ConfirmOrDenyPrompt>("Sure?", "Resign");
    question->WithFlavor(flavor);
    return question;
  };
  // Three sentences strain the layout, and even with them no flaw may be found on screen.
  const std::string story =
      "The match could not be saved, because the disk is full. Make some room, and it will be saved after your next "
      "move. Until then, don't close the game.";
  // Texts are listed in the order in which they are found: the title before the message, then the
  // buttons. An unknown flavor still shows the texts that it was given.
  const std::pair<PromptPtr, std::vector<std::string>> cases[] = {
      {flavored(PromptFlavors::ConfirmOrCancel), {"Resign", "Sure?", "Cancel", "Confirm"}},
      {flavored(PromptFlavors::Confirm), {"Resign", "Sure?", "OK"}},
      {std::make_shared<FlavoredDismissablePrompt>(story), {story, "OK"}},
      {std::make_shared<TextPrompt>("Your name?", "Seat"), {"Seat", "Your name?", "", "", "OK"}},
      {std::make_shared<Spinner>(), {"One moment…"}},
      {std::make_shared<FlavoredSpinner>("Unknown", "Thinking", "Wait"), {"Wait", "Thinking"}},
      {std::make_shared<FlavoredSpinner>(PromptFlavors::WaitingForServer), {"Waiting for the server…"}},
      {std::make_shared<FlavoredSpinner>(PromptFlavors::GameStart), {"One moment…"}},
      {std::make_shared<FlavoredSpinner>(PromptFlavors::SaveIcon), {"Saving…"}},
      {std::make_shared<FlavoredSpinner>(PromptFlavors::FadeOutIn), {}},
  };
  for (const auto& [prompt, texts] : cases) {
    const RoutineHandle display = KavonGenericPrompter::For(modals)->Prompt(prompt, {});
    RunFor(0.2);
    EXPECT_TRUE(prompt->TheySeenMe);
    EXPECT_EQ(TextsBelow(*prompters), texts);
    EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
    // Takes the prompt down before the next round, as the texts of both would otherwise mix.
    display.Stop();
  }
}

}  // namespace
}  // namespace client::shell
