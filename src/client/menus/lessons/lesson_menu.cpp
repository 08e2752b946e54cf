/*
 * Builds the menu of lessons and starts what the player picks in it. RunTutorialFlow() opens the
 * prompt. Its behaviour then fills two rows with cards and orders them for keys and gamepads,
 * while suggestNextStep() waits until the menu has been seen and then makes at most one
 * suggestion. Clicks on cards and the suggested practice match both go through play(), which
 * doesn't start a setup while an earlier one is running.
 */
#include "client/menus/lessons/lesson_menu.h"

#include <algorithm>
#include <array>
#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/match/host/play_match.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lessons/practice.h"
#include "client/menus/lessons/tutorial_offer.h"
#include "client/menus/local_play/presets.h"
#include "client/menus/local_play/progression.h"
#include "client/menus/setup/choice_tile.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/create_input_context.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "game/setup/game_options.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace client::menus {
namespace {

// After these lessons, the menu suggests the practice match and the challenges.
constexpr std::array lessonsBeforePractice{"Tutorial03"};
constexpr std::array lessonsBeforeChallenges{"Tutorial03", "Tutorial04", "Tutorial05"};

// True only if each of the lessons is complete, so Tutorial03 and Tutorial04 without Tutorial05
// don't lead to the challenges yet.
bool hasLearnt(const auto& lessons) {
  const auto isComplete = [](const char* lesson) { return OfflineChallenges::Get().IsChallengeComplete(lesson); };
  return std::ranges::all_of(lessons, isComplete);
}

Steps<Wait> offerSavedPractice(const KavonMatchInitData* practice) {
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("practice.savedgame", "continuegame.title");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (!question->Result) co_return;
  // HasSavedGame() was asked before the question, but the save is only fetched now and may turn
  // out not to be usable. The player then gets a message instead of a match.
  if (const auto saved = ContinuationOf(*practice))
    Execute(std::make_shared<PlayOfflineMatch>(saved));
  else
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals,
                                std::make_shared<FlavoredDismissablePrompt>("continuegame.failure"));
}

Steps<Wait> offerChallenges() {
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("lessons.challenges.offer", "challenges.title");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (question->Result) Execute(RunChallengesFlow());
}

}  // namespace

std::string LessonTitle(const KavonMatchInitData& lesson) { return L::LT("tutorial.title." + lesson.scenarioName); }

Steps<Wait> RunTutorialFlow(bool gaveUp) {
  const auto menu = std::make_shared<TutorialSelectPrompt>();
  menu->GaveUp = gaveUp;
  // Runs beside this flow, which only waits for the opening. The loop also checks Ended(), or it
  // would wait forever if the prompt ended without having been seen.
  const RoutineHandle showing = Execute(DisplayKavonPrompt(KavonModalScope::Menus, menu));
  while (!menu->TheySeenMe && !showing.Ended()) co_yield NextFrame{};
}

void TutorialSelectPromptBehaviour::initialize() {
  KavonOfflineMatches& catalogue = KavonOfflineMatches::Get();
  const KavonMatchInitData* practice = catalogue.TryGetMatch(PracticeScenario);
  // Both loops skip the practice match, and it is added after them. So it gets exactly one card,
  // the last of the advanced row, whatever its type in the catalogue. If the catalogue lacks it,
  // there is no such card.
  for (const auto* lesson : catalogue.GetMatches(KavonMatchTypes::TutorialType))
    if (lesson != practice && lesson->category.empty()) addCard(*lesson, *basicLessons);
  for (const auto* lesson : catalogue.GetMatches(KavonMatchTypes::AdvancedTutorialType))
    if (lesson != practice) addCard(*lesson, *advancedLessons);
  if (practice) addCard(*practice, *advancedLessons);
  Start(suggestNextStep());
}

// Puts completed lessons last, so that keys and gamepads start at the next one. SelectionTrailStop has just put the
// lesson first that the player comes from.
void TutorialSelectPromptBehaviour::onStart() {
  // The partition is stable, so both groups keep their order: cards A, B, C, D with A and C
  // completed become B, D, A, C.
  std::ranges::stable_partition(OrThrow(Object().Find<CreateInputContext>()).initialSelectionPriority, [](auto& card) {
    return !OfflineChallenges::Get().IsChallengeComplete(card->Object().Name());
  });
}

void TutorialSelectPromptBehaviour::addCard(const KavonMatchInitData& lesson, SceneObject& row) {
  SceneObject& card = matchTemplate->Instantiate(&row);
  // onStart() reads this name back to ask whether the lesson is complete, so it must remain the
  // scenario's name.
  card.SetName(lesson.scenarioName);
  OrThrow(card.Find<ProgressionStatusRenderer>()).Show(lesson);

  // The lesson that keeps this one locked, or nullptr. A locked card names that lesson in place of
  // its description, and its button can't be pressed.
  const KavonMatchInitData* before = LockedBy(lesson);
  const ChoiceTile& tile = OrThrow(card.Find<ChoiceTile>());
  tile.picture->SetShown(PictureOf(lesson));
  tile.title->SetText(LessonTitle(lesson));
  tile.text->SetText(before ? L::LT("lessons.locked", {LessonTitle(*before)})
                            : L::LT("tutorial.description." + lesson.scenarioName));

  Button& button = OrThrow(card.Find<Button>());
  button.SetInteractable(!before);
  // The handler holds the lesson by reference, so the catalogue's entry must outlive the
  // subscription.
  clicks.push_back(button.OnClick.Listen([this, &lesson] { play(lesson); }));
  // Keys and gamepads start at the first lesson that isn't completed.
  if (!IsCompleted(lesson)) OrThrow(Object().Find<CreateInputContext>()).initialSelectionPriority.push_back(&button);
}

void TutorialSelectPromptBehaviour::play(const KavonMatchInitData& lesson) {
  // A second click while a setup is running does nothing, nor does one after the prompt has been
  // resolved.
  if (Prompt()->Resolved() || !playing.Ended()) return;
  playing = ConfigureAndPlay(lesson.scenarioName == PracticeScenario
                                 ? std::make_shared<RunTutorialPracticeGameFlow>(lesson)
                                 : std::make_shared<RunConfigureOfflineMatchFlow>(lesson));
}

Steps<Wait> TutorialSelectPromptBehaviour::suggestNextStep() {
  while (!Prompt()->TheySeenMe) co_yield NextFrame{};
  const KavonMatchInitData* practice = KavonOfflineMatches::Get().TryGetMatch(PracticeScenario);
  KavonPrefsTable& prefs = KavonPrefs();

  // The first case that applies wins, and a saved practice match comes before all others. A player
  // who has completed Tutorial03 to Tutorial05 and has seen neither suggestion gets the practice
  // match now. The challenges have to wait for a later visit, when the practice preference is set
  // and no game is saved.
  if (practice && HasSavedGame(*practice)) {
    co_yield Each(offerSavedPractice(practice));
  } else if (practice && !prefs.SeenTutorialPracticeGamePrompt.Get() && hasLearnt(lessonsBeforePractice)) {
    // The preference isn't set here but in RunTutorialPracticeGameFlow::setUpNewGame(). A player
    // who has already reached that question by the card is therefore not led to it again.
    play(*practice);
  } else if (!prefs.SeenPostTutorialChallengePrompt.Get() && hasLearnt(lessonsBeforeChallenges)) {
    // Set before the question opens, so that it counts as seen whatever the answer is, even if the
    // menu goes away meanwhile.
    prefs.SeenPostTutorialChallengePrompt.Set(true);
    co_yield Each(offerChallenges());
  } else if (Prompt()->GaveUp) {
    co_yield Each(ExitTutorialPrompt());
  }
}

void TutorialSelectPromptBehaviour::Event_Back() {
  // Once the prompt is resolved, the menu is already on its way out, and another press must not
  // start a second landing flow.
  if (!Prompt()->Resolved()) Execute(RunLandingFlow());
}

DESCRIBE_RECORD(TutorialSelectPromptBehaviour, void, MEMBER(matchTemplate, "matchTemplate"),
                MEMBER(basicLessons, "basicLessons"), MEMBER(advancedLessons, "advancedLessons"),
                OPERATION(Event_Back, "Event_Back"))

void RegisterLessonMenu() {
  components::Register<TutorialSelectPromptBehaviour, PracticeGameOstrelSkerraPromptBehaviour, PromptForTutorialMenu>();
}

}  // namespace client::menus
