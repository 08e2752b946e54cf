/*
 * Takes the user from a preset to a running match, by way of the preset's saved game if it has
 * one. A button looks up its preset and passes it to RunConfigureOfflineMatchFlow, which claims
 * the saved game, asks what to do with it and, if need be, opens a set-up screen. The outcome
 * travels in ConfiguredResult: as long as it is null the flow counts as cancelled, and
 * ConfigureAndPlay() builds the match from it. Saved games are looked up by the preset's game id,
 * so the menus' icons and the flow refer to the same save.
 */
#include "client/menus/local_play/local_play.h"

#include <cstdint>
#include <optional>

#include "client/core/data/text_data.h"
#include "client/match/host/play_match.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lessons/tutorial_offer.h"
#include "client/menus/local_play/configure_offline_game.h"
#include "client/menus/local_play/presets.h"
#include "client/menus/local_play/progression.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/settings/constants.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "foundation/localization/localizer.h"
#include "game/setup/game_options.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

SaveMetaDataProvider& savedGames() { return Finder::FindOrThrow<SaveMetaDataProvider>(); }

// Lessons get their own title and template tag in ask(), and ConfigureAndPlay() doesn't call
// RememberPlaying() for them.
bool isLesson(const KavonMatchInitData& match) {
  return match.gameType == KavonMatchTypes::TutorialType || match.gameType == KavonMatchTypes::AdvancedTutorialType;
}

}  // namespace

// Looks only for the entry and doesn't load the save. The result can therefore be true although
// ContinuationOf() returns nullptr.
bool HasSavedGame(const KavonMatchInitData& preset) { return savedGames().GetSaveForGame(preset.gameID).has_value(); }

const KavonMatchInitData* LastSavedOf(const std::vector<const KavonMatchInitData*>& presets) {
  const KavonMatchInitData* last = nullptr;
  std::int64_t playedAt = 0;
  for (const KavonMatchInitData* preset : presets) {
    const auto saved = savedGames().GetSaveForGame(preset->gameID);
    // Only an older save is skipped, so of two saves with equal times the later one in the list
    // wins. With the times 50, 80 and 80, the third preset is returned.
    if (!saved || saved->lastPlayed < playedAt) continue;
    last = preset;
    playedAt = saved->lastPlayed;
  }
  return last;
}

std::shared_ptr<KavonMatchInitData> ContinuationOf(const KavonMatchInitData& preset) {
  const std::optional<SaveMetaData> entry = savedGames().GetSaveForGame(preset.gameID);
  std::shared_ptr<KavonMatchInitData> settings;
  // Loading can throw, for example if the save names a scenario that no preset has. The error is
  // then logged and `settings` stays null, which callers treat like a save that can't be opened.
  CatchAndLog([&] {
    if (const auto save = entry ? savedGames().LoadDataFromMeta(*entry) : nullptr)
      settings = KavonOfflineMatches::Get().GetSavedGameMatchInitData(save);
  });
  return settings;
}

CommandPtr RunLocalPlayFlow() { return Finder::FindOrThrow<MenuFlows>().RunLocalPlayFlow(); }

void LocalPlayModePromptBehaviour::initialize() {
  savedChallenge->SetActive(LastSavedOf(KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::ChallengeType)));
}

void LocalPlayModePromptBehaviour::Event_Challenges() {
  // A click that comes after the prompt has been resolved must not start a second flow.
  if (!Prompt()->Resolved()) Execute(RunChallengesFlow());
}

void LocalPlayModePromptBehaviour::Event_Back() {
  if (Prompt()->Resolved()) return;
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Single Player", "Landing");
  Execute(RunLandingFlow());
}

RunConfigureOfflineMatchFlow::RunConfigureOfflineMatchFlow(const KavonMatchInitData& preset)
    : matchData(std::make_shared<SerializedMatchComponent>(preset)) {}

// Deals with the saved game before any set-up. Each early return leaves ConfiguredResult null, and
// so reports Cancelled, except after the player has chosen to continue. The claim is a local
// variable of the coroutine, so it is held while the dialogs and the set-up screen are open.
Steps<Wait> RunConfigureOfflineMatchFlow::execute() {
  // Keeps other windows of the program from changing the saved game. When the match starts, it makes a claim of its
  // own.
  const auto claim = savedGames().Claim(matchData->Match->gameID);
  if (!claim) {
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals,
                                std::make_shared<FlavoredDismissablePrompt>("continuegame.elsewhere"));
    co_return;
  }

  // Must be read before ContinuationOf() tries to load the save. If there was an entry here but
  // HasSavedGame() finds none afterwards, it has disappeared in between, and the player is told so
  // before setting up a new match.
  const std::optional<SaveMetaData> entry = savedGames().GetSaveForGame(matchData->Match->gameID);
  if (const auto saved = ContinuationOf(*matchData->Match)) {
    const auto question = std::make_shared<ContinueOfflineGamePrompt>();
    co_yield Each(ask(question));
    // Continue sets the result and then leaves by the next line, as Dismiss does without a result.
    // Delete only lets the flow go on to setUpNewGame().
    if (question->Result == ContinueGameResult::Continue) ConfiguredResult = saved;
    if (question->Result != ContinueGameResult::Delete) co_return;
  } else if (HasSavedGame(*matchData->Match)) {
    // The save still has an entry but couldn't be opened just now. A new match would replace it,
    // so the player has to agree first.
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("continuegame.replace");
    question->WithFlavor("Loss");
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    if (!question->Result) co_return;
  } else if (entry) {
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals,
                                std::make_shared<FlavoredDismissablePrompt>("continuegame.damaged"));
  }

  co_yield Each(setUpNewGame());
  if (!ConfiguredResult) co_return;
  // Only new matches get here, because a continued one has returned above. The number counts all
  // entries of kavonPlayers, human or not.
  AnalyticsManager::Log<AnalyticsOfflineGameStarted>(static_cast<int>(ConfiguredResult->kavonPlayers.size()));
}

// The tag and the title have to be set before the prompt is displayed. The answer isn't returned:
// execute() reads it from the same prompt object, which both share.
Steps<Wait> RunConfigureOfflineMatchFlow::ask(std::shared_ptr<ContinueOfflineGamePrompt> question) {
  const bool ofLesson = isLesson(*matchData->Match);
  if (ofLesson) question->TemplateLookupTags.push_back("Lesson");
  question->PromptData = Compose(BasicName(L::LT(ofLesson ? "continuegame.lesson.title" : "continuegame.title")));
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
}

// The screen works on the same matchData that becomes the result, so the choices need no copying
// back. A preset that the client can't configure skips the screen and is used as it stands. Result
// starts as false, so a screen that closes without setting it counts as going back.
Steps<Wait> RunConfigureOfflineMatchFlow::setUpNewGame() {
  if (matchData->IsClientConfigurable()) {
    std::shared_ptr<SetupScreenPrompt> screen;
    if (matchData->Match->scenarioName == KavonConstants::DemoScenarioName)
      screen = std::make_shared<FactionSelectPrompt>(matchData);
    else
      screen = std::make_shared<ConfigureOfflineGamePrompt>(matchData);
    co_yield DisplayKavonPrompt(KavonModalScope::Menus, screen);
    if (!screen->Result) co_return;
  }
  ConfiguredResult = matchData->Match;
}

RoutineHandle ConfigureAndPlay(std::shared_ptr<RunConfigureOfflineMatchFlow> flow) {
  // The match is executed on its own, and the routine merely waits for it. That is why the match
  // survives when the routine ends with the scene. The wait also keeps the returned handle from
  // ending early, which Event_Play() relies on.
  return ExecuteInScene(flow | ThenMaybe([](const auto& configured) {
                          if (!isLesson(*configured->ConfiguredResult)) RememberPlaying();
                          const auto match = std::make_shared<PlayOfflineMatch>(configured->ConfiguredResult);
                          Execute(match);
                          return WaitFor(match);
                        }));
}

void PresetButton::Event_Play() {
  // Ignores clicks while the dialogs, the set-up or the match of an earlier click are still going
  // on.
  if (!playing.Ended()) return;
  const KavonMatchInitData& preset = KavonOfflineMatches::Get().GetMatch(scenarioName);
  playing = ConfigureAndPlay(std::make_shared<RunConfigureOfflineMatchFlow>(preset));
}

void PresetButton::onStart() {
  // The icon is checked first, so a button without one does no lookup here. GetMatch() throws if
  // scenarioName is unknown.
  if (saveIcon) saveIcon->SetActive(HasSavedGame(KavonOfflineMatches::Get().GetMatch(scenarioName)));
}

DESCRIBE_RECORD(LocalPlayModePromptBehaviour, void, MEMBER(savedChallenge, "savedChallenge"),
                OPERATION(Event_Challenges, "Event_Challenges"), OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(ContinueOfflineGamePromptBehaviour, void, OPERATION(Event_Continue, "Event_Continue"),
                OPERATION(Event_NewGame, "Event_NewGame"))
DESCRIBE_RECORD(PresetButton, void, MEMBER(scenarioName, "scenarioName"), MEMBER(saveIcon, "saveIcon"),
                OPERATION(Event_Play, "Event_Play"))

void RegisterLocalPlay() {
  components::Register<KavonOfflineMatches, PresetButton, ProgressionStatusRenderer, LocalPlayModePromptBehaviour,
                       ContinueOfflineGamePromptBehaviour, ConfigureOfflineGamePromptBehaviour,
                       FactionSelectPromptBehaviour>();
}

}  // namespace client::menus
