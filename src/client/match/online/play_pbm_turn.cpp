/*
 * Continues a game played turn by turn on this device. The state comes from the service, unless a
 * stored draft takes its place, and is converted into the settings of a saved game.
 * establishMatchContext() fills the state, the draft flag and the settings that the other steps
 * use. setupSessionRelay() moves them into the host, so createGameData() has to read the options
 * before that.
 */
#include "client/match/online/play_pbm_turn.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/turn_draft.h"
#include "client/match/pump/match_hub.h"
#include "client/online/account/account_provider.h"
#include "engine/match/game_options.h"
#include "engine/match/save_data.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/match/saved_game.h"
#include "platform/content/content.h"
#include "platform/scene/template.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// An account counts as a person unless its first entity that has the IsAIPlayer attribute sets it
// to true. An account without such an entity is therefore a person too.
bool isPerson(const SerializedGameState& state, AccountID account) {
  const auto& entities = state.entities.children;
  const auto seat = std::ranges::find_if(entities, [&](const SerializedEntity& entity) {
    return entity.owningPlayerID == account && entity.attributes &&
           entity.attributes->HasAttribute(TCAttributes::IsAIPlayer);
  });
  return seat == entities.end() || !seat->attributes->GetAttributeValue(TCAttributes::IsAIPlayer, false);
}

// Returns the settings to continue the game, as if it had been saved on this device.
std::shared_ptr<KavonMatchInitData> settingsFor(const ActiveGameState& game) {
  const auto record = std::make_shared<SaveData>();
  record->gameID = game.gameID;
  record->currentState = game.gameState;
  record->activePlayer = game.currentlyWaitingOnPlayer;
  record->matchType = TCGameOptions::PBM;
  const auto state = game.gameState.Read();
  for (const AccountIDUsername& seat : game.players) {
    const bool isHuman = isPerson(*state, seat.accountID);
    record->orderedPlayers.push_back({.accountID = seat.accountID, .screenName = seat.username, .isHuman = isHuman});
    // The subscript is there for its side effect: it inserts an empty entry for the account.
    if (isHuman) record->playerStates[seat.accountID];  // makes the rules record what this player is shown
  }
  auto settings = GetSavedGameMatchInitData(record);
  settings->options[TCGameOptions::IsTutorial] = "False";
  return settings;
}

}  // namespace

Steps<Wait> PlayPBMTurnCommand::establishMatchContext() {
  const auto* table = Finder::TryFind<KavonMatchHub>();
  // Compared before the request, so a game that is already on the table costs no call to the
  // service.
  if (table && table->MatchData() && table->Game() == gameID) {
    error = AlreadyEntering;
    co_return;
  }
  const auto request = GameServiceQuery("gamestate?gameID=" + gameID.ToString(), ActiveGameState::LongestText);
  co_yield request;
  error = FailureOf(*request);
  if (error.Failed()) co_return;
  try {
    activeGameState = JSON::Parse<ActiveGameState>(request->Response().Text());
    // An answer can parse and still describe another game or lack the state. Throwing here sends
    // that case through the same handler as unreadable JSON.
    if (activeGameState.gameID != gameID || !activeGameState.gameState) throw std::invalid_argument("It isn't there");
    if (auto draft = FindDraft(AccountProvider::ID(), activeGameState)) {
      activeGameState = *std::move(draft);
      // Set before settingsFor() runs, so that the handler below knows that a draft was in use if
      // the conversion throws.
      isDraft = true;
    }
    settings = settingsFor(activeGameState);
  } catch (const std::exception& nonsense) {
    // A draft that can't be converted would fail again at each attempt. Once it is deleted, the
    // next attempt uses the state from the service.
    if (isDraft) DeleteDraft(AccountProvider::ID(), gameID);
    error = {PlayVarneOnlineMatch::NoContext, std::current_exception(),
             std::string("The game can't be played here: ") + nonsense.what()};
    LogError(error.ToString());
  }
}

DataCompositionPtr PlayPBMTurnCommand::createGameData() {
  return Compose(IDComponent(gameID), GameOptionsData(activeGameState.options));
}

Steps<Wait> PlayPBMTurnCommand::setupSessionRelay() {
  auto& host = Content::Main().Load<Template>("match/online/pbm_host")->Instantiate().Add<PBMMatch>();
  host.Configure(std::move(activeGameState), isDraft, std::move(settings));
  // Nothing is awaited here, but a function that returns Steps needs a co_ statement to be a
  // coroutine.
  co_return;
}

}  // namespace client::match
