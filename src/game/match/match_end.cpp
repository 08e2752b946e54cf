#include <algorithm>
#include <stdexcept>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/match/save_data.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/game_flow.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/match_analytics.h"
#include "game/records/game_messages.h"
#include "game/rules/kavon_game_log.h"

// How players leave a match, and how it ends.
namespace game {
namespace {

// What the points of a player say who has given up.
constexpr int resigned = -1;

// Who plays on is the computer's from now on, also where the match is resumed.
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

void KavonMatch::HandleResignGame(const AccountID& account, ResignationType type) { handSeatOver(account, type); }

RoutineHandle KavonMatch::HandleResignGameAsync(const AccountID& account, ResignationType type) {
  if (!resignedPlayers.insert(account)) return {};
  const RoutineHandle answering = handSeatOver(account, type);
  if (!answering.Ended()) return answering;
  if (!forceGameOver) {
    saveWithOpenQuestion();
  } else if (cleanupGame) {
    cleanupGame({}, {});
  }
  return {};
}

// A resumed match puts its open question again, and under the same number.
void KavonMatch::saveWithOpenQuestion() {
  if (!saveData) return;
  const int next = playmat->GetAttributeValue(TCAttributes::SelectionCounter, -1);
  int open = lastSelectionMessageV2.empty() ? next : 0;
  for (const auto& [asked, question] : lastSelectionMessageV2) open = std::max(open, question->counter);
  playmat->SetAttribute(TCAttributes::SelectionCounter, open);
  SavePlayerTurn({.nextPlayer = activeAccountID,
                  .gameState = WholeState()->GetState(),
                  .turn = saveData->turnNumber,
                  .clearDisplayActions = true});
  playmat->SetAttribute(TCAttributes::SelectionCounter, next);
}

// Answers the routine in which the computer answers what the player was asked.
RoutineHandle KavonMatch::handSeatOver(const AccountID& account, ResignationType type) {
  KavonPlayerEntity* player = GetPlayerEntity(account);
  if (!player) throw std::invalid_argument("Nobody plays for the account that resigns: " + account.ToString());
  MatchAnalytics::GameResigned(*this, account, type == ResignationType::Timeout);
  if (IsSolo() || IsTutorial() || IsPassAndPlay()) {
    player->SetAttribute(TCAttributes::Points, resigned);
    forceGameOver = true;
    return {};
  }
  if (player->IsAI()) return {};  // has left before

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

  // Nobody else answers what the player was asked.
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
