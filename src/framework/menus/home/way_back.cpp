/*
 * Keeps a list of places that the user can return to, and opens the last one on request. Loading
 * the Playmat or Menus scene empties the list, and Menus then puts the saved match that was played
 * last into it. A match is opened from settings that are built anew from its save and preset, a
 * dialog through the DialogRendererStack. WayBackButton offers only matches.
 */
#include "framework/menus/home/way_back.h"

#include <cstdint>
#include <utility>

#include "client/match/host/play_match.h"
#include "client/menus/challenges/selected_challenge.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace framework::menus {
namespace {

SaveMetaDataProvider& savedGames() { return Finder::FindOrThrow<SaveMetaDataProvider>(); }

// Returns the settings that continue a match, or nullptr if it isn't saved any more or can't be opened.
std::shared_ptr<KavonMatchInitData> continuationOf(const GameID& match) {
  // The save names its preset only by key, so a match whose preset is gone can't be continued,
  // even if the save is there.
  const auto save = savedGames().GetSaveForGame(match);
  const KavonMatchInitData* preset = save ? KavonOfflineMatches::Get().TryGetMatch(save->scenarioKey) : nullptr;
  return preset ? ContinuationOf(*preset) : nullptr;
}

// Returns an empty id if no entry fits. An entry needs a time above 0 and a preset that still
// exists. Of two entries with the same time, the first one stays.
GameID lastPlayedMatch() {
  std::int64_t playedAt = 0;
  GameID last;
  for (const auto& [id, entry] : savedGames().GameData().MatchData)
    if (entry.lastPlayed > playedAt && KavonOfflineMatches::Get().TryGetMatch(entry.scenarioKey)) {
      playedAt = entry.lastPlayed;
      last = id;
    }
  return last;
}

}  // namespace

bool PreviousSceneState::RestoreState() const {
  if (match) {
    const auto settings = continuationOf(match);
    if (!settings) return false;
    if (settings->gameType == KavonMatchTypes::ChallengeType)
      RememberChallenge(*settings,
                        EnumUtil::TryParse<Factions>(OptionIn(settings->options, KavonGameOptions::Faction)));
    // True means that the match had settings to start with. The command can still fail afterwards.
    Execute(std::make_shared<PlayOfflineMatch>(settings));
    return true;
  }
  DialogRenderer* const left = Finder::FindOrThrow<DialogRendererStack>().Named(dialog);
  if (left) left->Start(left->Show());
  return left;
}

void WayBack::onAwake() {
  loads = Scenes::Main().OnLoaded.Listen([this](const Scene& scene, LoadMode) {
    if (scene.Name() != KavonSceneNames::Playmat && scene.Name() != KavonSceneNames::Menus) return;
    // A place that was added before the scene has finished loading is lost here.
    previousStates.clear();
    const GameID waiting = scene.Name() == KavonSceneNames::Menus ? lastPlayedMatch() : GameID();
    if (waiting) previousStates.push_back({.match = waiting});
  });
}

void WayBack::AddPreviousSceneState(PreviousSceneState state) {
  auto* service = Finder::TryFind<WayBack>();
  if (!service) return;
  // So there are never two dialogs in a row: a match and dialog A become the match and dialog B.
  if (service->LeadsToDialog()) service->previousStates.pop_back();
  service->previousStates.push_back(std::move(state));
}

bool WayBack::RestorePreviousState() {
  if (previousStates.empty()) return false;
  // This is a copy, because pop_back() destroys the element while the state is still needed.
  const PreviousSceneState state = previousStates.back();
  // Keep the match in the list even if it is opened now. Opening it can still fail, for example because the match is
  // open in another window. The user can then try again.
  if (state.match && state.RestoreState()) return true;
  // Only a dialog, or a match that has no settings any more, gets here. The place is removed
  // before the dialog opens, so that a place added meanwhile isn't removed instead. A match isn't
  // tried a second time.
  previousStates.pop_back();
  return !state.match && state.RestoreState();
}

void WayBackButton::onStart() {
  // This is decided once, so WayBack has to have its match by the time the button starts.
  const auto* service = Finder::TryFind<WayBack>();
  Object().SetActive(service && service->LeadsToMatch());
}

void WayBackButton::RestorePreviousState() {
  if (Finder::FindOrThrow<WayBack>().RestorePreviousState()) return;
  Object().SetActive(false);
  Execute(ShowMessage("continuegame.failure"));
}

DESCRIBE_RECORD(WayBack, void)
DESCRIBE_RECORD(WayBackButton, void, OPERATION(RestorePreviousState, "RestorePreviousState"))

}  // namespace framework::menus
