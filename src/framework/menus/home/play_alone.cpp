/*
 * Offers the matches on this device and sets up a quick one with few questions. Show() decides
 * which button stands out: the guide, then the next lesson, then the computer match.
 * PlayComputer() starts QuickMatchFlow, which asks about a saved match and about the number of
 * opponents. Both questions share one MultiResultDialogInt through answer(), so each result has to
 * be read before the next question is asked.
 */
#include "framework/menus/home/play_alone.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/local_play/presets.h"
#include "client/menus/local_play/progression.h"
#include "client/menus/setup/match_config.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "framework/match/guide/match_stage.h"
#include "framework/menus/dialogs/answers.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "platform/ui/state_look.h"
#include "runtime/object_path.h"

namespace framework::menus {
namespace {

constexpr char quickMatch[] = "StandardSolo", guideMatch[] = "Guide";
constexpr int mostOpponents = 3;

// The parameters are taken by value because the coroutine still needs them after its caller has
// moved on. The dialog is pushed on top of SoloGameTypeSelectMenu, so both must exist, or
// FindOrThrow throws.
Steps<Wait> answer(std::string question, std::vector<MultiResultDialogInt::ResultMapping> answers) {
  const Ref<MultiResultDialogInt> dialog = &Finder::FindOrThrow<MultiResultDialogInt>();
  dialog->WithMessage(question, std::move(answers));
  Finder::FindOrThrow<SoloGameTypeSelectMenu>().Push<MultiResultDialogInt>();
  co_yield Each(dialog->WaitUntilResolved());
  // Wait until the dialog is closed, because the next question uses it again.
  if (dialog) co_yield Each(dialog->WaitUntilHidden());
}

// Returns the first lesson that the user hasn't finished, or nullptr.
const KavonMatchInitData* nextLesson() {
  const auto lessons = KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::TutorialType);
  // Lessons that have a category are passed over, even if they aren't completed.
  const auto next = std::ranges::find_if(
      lessons, [](const auto* lesson) { return lesson->category.empty() && !IsCompleted(*lesson); });
  return next == lessons.end() ? nullptr : *next;
}

// The button and its child "Label" each have a StateLook, and both must change together to match.
void setAccent(const Button& button, bool standsOut) {
  const auto wear = [](const SceneObject& part, const std::string& style) {
    OrThrow(part.Find<StateLook>()).style = Content::Main().Load<ControlStyle>("ui/styles/" + style);
  };
  wear(button.Object(), standsOut ? "button_accent" : "button_quiet");
  wear(OrThrow(FindChild(button.Object(), "Label")), standsOut ? "button_label" : "button_quiet_label");
}

}  // namespace

// This is no coroutine: the buttons are set up at the call itself, before the returned steps run.
Steps<Wait> SoloGameTypeSelectMenu::Show() {
  // The guide comes next if it was never begun or if a saved game of it is waiting. After that,
  // the first unfinished lesson makes the lessons' button stand out, and without one it is the
  // computer's button.
  const bool guideIsNext = !HasBegun(guideMatch).Get() || HasSavedGame(KavonOfflineMatches::Get().GetMatch(guideMatch));
  const KavonMatchInitData* lesson = guideIsNext ? nullptr : nextLesson();
  const Ref<Button>& next = guideIsNext ? guide : lesson ? lessons : computer;
  for (const Ref<Button>& button : {guide, computer, lessons}) setAccent(*button, button == next);
  nextLessonMark->SetActive(lesson);
  // The search includes inactive objects, since the dialog may not be visible yet at this point.
  if (lesson) OrThrow(nextLessonMark->FindBelow<Label>(Inactive::Include)).SetText(LessonTitle(*lesson));
  savedChallenge->SetActive(LastSavedOf(KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::ChallengeType)));
  return DialogRenderer::Show();
}

void SoloGameTypeSelectMenu::PlayComputer() {
  // Prevents a second click from starting another set-up while the first is still running.
  if (playing.Ended())
    playing = ConfigureAndPlay(std::make_shared<QuickMatchFlow>(KavonOfflineMatches::Get().GetMatch(quickMatch)));
}

void SoloGameTypeSelectMenu::OpenLessons() { Execute(RunTutorialFlow()); }

void SoloGameTypeSelectMenu::OpenChallenges() { Execute(RunChallengesFlow()); }

Steps<Wait> QuickMatchFlow::ask(std::shared_ptr<ContinueOfflineGamePrompt> question) {
  using enum ContinueGameResult;
  co_yield Each(answer(L::LT("continuegame.message"), {{L::LT("continuegame.continue"), static_cast<int>(Continue)},
                                                       {L::LT("continuegame.newgame"), static_cast<int>(Delete)}}));
  const auto* dialog = Finder::TryFind<MultiResultDialogInt>();
  // A dialog that is gone or was canceled counts as Dismiss. The question is resolved in every
  // case, so that whoever waits for it can go on.
  question->Resolve(dialog && !dialog->wasCanceled ? static_cast<ContinueGameResult>(dialog->Result) : Dismiss);
  // Ignore further clicks for a moment, because the user hasn't read the next question yet. An accidental answer to it
  // would start a new match, which replaces the saved one.
  if (question->Result == Delete) co_yield Each(WithBlockingInputContext(RealSeconds{0.5}));
}

Steps<Wait> QuickMatchFlow::setUpNewGame() {
  std::vector<MultiResultDialogInt::ResultMapping> answers;
  // The counts start at 1, which leaves 0 free as the result for the full set-up.
  for (int count = 1; count <= mostOpponents; ++count)
    answers.push_back({L::LT("framework.opponents." + std::to_string(count)), count});
  answers.push_back({L::LT("framework.opponents.setup"), 0});
  co_yield Each(answer(L::LT("framework.opponents.question"), std::move(answers)));

  const auto* dialog = Finder::TryFind<MultiResultDialogInt>();
  // Leaves ConfiguredResult untouched, so no match is chosen here.
  if (!dialog || dialog->wasCanceled) co_return;
  const int opponents = dialog->Result;
  if (opponents == 0) {
    co_yield Each(RunConfigureOfflineMatchFlow::setUpNewGame());
    co_return;
  }
  // The user's faction, the map and the level are those of the last set-up.
  PlayerSlots seats(1 + opponents, {.type = PlayerType::CPU});
  // The stored number may not belong to a faction; then the seat gets Factions::Invalid. With the
  // answer 2 there are three seats: this one for the human and two for computers.
  const auto played = EnumUtil::TryFromInt<Factions>(KavonPrefs().OfflineGamePlayer0Factions.Get());
  seats[0] = {.type = PlayerType::Human, .faction = played.value_or(Factions::Invalid)};
  matchData->Configure(GameSetupData(seats, KavonMatchConfigData::LastOffline(), *matchData->Match->clientMatchOptions),
                       /*cooperative=*/false);
  // Set last, when the match has its complete configuration.
  ConfiguredResult = matchData->Match;
}

DESCRIBE_RECORD(SoloGameTypeSelectMenu, DialogRenderer, MEMBER(guide, "guide"), MEMBER(computer, "computer"),
                MEMBER(lessons, "lessons"), MEMBER(nextLessonMark, "nextLessonMark"),
                MEMBER(savedChallenge, "savedChallenge"), OPERATION(PlayComputer, "PlayComputer"),
                OPERATION(OpenLessons, "OpenLessons"), OPERATION(OpenChallenges, "OpenChallenges"))

}  // namespace framework::menus
