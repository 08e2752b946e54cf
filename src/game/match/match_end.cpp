#include <algorithm>
#include <stdexcept>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/match/save_data.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/match_state.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/match_analytics.h"
#include "game/match/saved_game.h"
#include "game/records/game_messages.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/match_init_data.h"

// How players leave a match, and how it ends.
namespace game {
namespace {

// The points of a player who has given up.
constexpr int resigned = -1;

// Marks the seat as the computer's in the saved game, so that the computer also plays it when the match is resumed.
void forgetHuman(SaveData& saveData, const AccountID& account, int aiLevel) {
  saveData.playerStates.erase(account);
  const auto seat = std::ranges::find(saveData.orderedPlayers, account, &PlayerInfoSaveData::accountID);
  if (seat == saveData.orderedPlayers.end()) return;
  seat->aiLevel = aiLevel;
  seat->isHuman = false;
}

}  // namespace

// ---- Giving up

void KavonMatch::HandleResignGame() { HandleResignGame(activeAccountID, ResignationType::Resign); }

void KavonMatch::HandleIdleResignFromGame(const AccountID& account) {
  auto message = Make<IdleResignFromGame>();
  message->gameID = gameID;
  DispatchMessage(account, message, true);
  HandleResignGame(account, ResignationType::Timeout);
  if (host.removeIdlePlayer) host.removeIdlePlayer(account);
}

void KavonMatch::HandleResignGame(const AccountID& account, ResignationType type) {
  MatchAnalytics::GameResigned(*this, account, type == ResignationType::Timeout);
  handSeatOver(account, type);
}

RoutineHandle KavonMatch::HandleResignGameAsync(const AccountID& account, ResignationType type) {
  if (!resignedPlayers.insert(account)) return {};
  MatchAnalytics::GameResigned(*this, account, type == ResignationType::Timeout);
  const RoutineHandle answering = handSeatOver(account, type);
  if (!forceGameOver) {
    handSeatOverInSave(account, type);
  } else if (cleanupGame) {
    cleanupGame({}, {});
  }
  return answering;
}

// Gives the seat to the computer in the saved state, too. That state can't simply be replaced by the current one: the
// step in progress has done half of its work, and a resumed match would do that half again.
void KavonMatch::handSeatOverInSave(const AccountID& account, ResignationType type) {
  if (!saveData) return;
  const auto settings = GetSavedGameMatchInitData(saveData, matchInitData->KavonClone());
  settings->saveData = nullptr;
  KavonMatch saved;
  saved.Configure(settings);
  saved.SetupMatch();
  saved.handSeatOver(account, type);
  saveData->currentState = Stored<SerializedGameState>::Frozen(saved.WholeState()->GetState());
  SavePlayerTurn({.nextPlayer = saveData->activePlayer, .turn = saveData->turnNumber});
}

// Makes the computer play on for a player who leaves, or ends the game. Returns the routine in which it answers the
// question that the player was asked; an empty handle if there was none, or if the game ends.
RoutineHandle KavonMatch::handSeatOver(const AccountID& account, ResignationType type) {
  KavonPlayerEntity* player = GetPlayerEntity(account);
  if (!player) throw std::invalid_argument("Nobody plays for the account that resigns: " + account.ToString());
  if (IsSolo() || IsTutorial() || IsPassAndPlay()) {
    player->SetAttribute(TCAttributes::Points, resigned);
    forceGameOver = true;
    return {};
  }
  if (player->IsAI()) return {};  // the player has already left, and the computer plays the seat

  constexpr int aiLevel = 2;
  player->SetAILevel(aiLevel);
  std::erase(humanAccountIDs, account);
  if (saveData) forgetHuman(*saveData, account, aiLevel);
  if (humanAccountIDs.empty()) forceGameOver = true;
  const char* line = type == ResignationType::Timeout ? "Log.AISwap.Timeout" : "Log.AISwap.Resign";
  Run(MatchThread::Resign, WithContext(AsAction({ChangeAttribute(*player, TCAttributes::IsAIPlayer, true),
                                                 ChangeAttribute(*player, TCAttributes::Points, resigned),
                                                 AddGameLog(KavonGameLog(line).WithPerson(*player), *this)},
                                                *this),
                                       *playmat));

  // If the player was being asked something, the computer answers instead.
  const SelectionPtr* question = lastSelectionMessageV2.Find(account);
  return question && !forceGameOver ? player->StartAnswering(*question) : RoutineHandle();
}

bool KavonMatch::HasResigned(const AccountID& account) {
  const KavonPlayerEntity* player = GetPlayerEntity(account);
  return player && player->IsAI();
}

// ---- Results

ActionPtr KavonMatch::GetGameResults() { return CleanupAndSendGameResults(BuildGameResults()); }

ActionPtr KavonMatch::CleanupAndSendGameResults(std::shared_ptr<GameResults> results) {
  if (cleanupGame) {
    std::vector<AccountID> accounts;
    for (const KavonPlayerEntity* player : players) {
      if (!player->IsAI()) accounts.push_back(player->accountID);
    }
    cleanupGame(accounts, *results);
  }
  return Send(std::move(results), *this);
}

std::shared_ptr<GameResults> KavonMatch::BuildGameResults() {
  auto results = Make<GameResults>();
  results->gameID = gameID;
  for (KavonPlayerEntity* player : players) results->results.push_back(player->CreateGameResultsEntry());
  results->actionLog = playmat->logHolder->GetAttributeValue(TCAttributes::GameLogs, {});
  return results;
}

}  // namespace game
