#include "game/turn/opening.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/message_action.h"
#include "engine/actions/sequence.h"
#include "engine/match/save_data.h"
#include "engine/messages/messages.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/presentation_names.h"
#include "game/records/objective.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

ActionPtr announce(KavonMatch& match, std::string event) {
  return AsAction(
      {AsSequence(Make<NoopAction>(match), SequenceNames::GameInitialized), FireEvent(std::move(event), match)}, match);
}

std::vector<PlayerInfoSaveData> seatsOf(const KavonMatch& match) {
  std::vector<PlayerInfoSaveData> seats;
  for (const KavonPlayerEntity* player : match.players) {
    seats.push_back({.accountID = player->accountID,
                     .screenName = player->PlayerName(),
                     .isHuman = !player->IsAI(),
                     .aiLevel = player->GetAttributeValue(KavonAttributes::AILevel, 0)});
  }
  return seats;
}

Steps<ActionPtr> openNew(KavonMatch* match) {
  const auto sendState = match->WholeState();
  const auto startingState = sendState->GetState();
  // This lesson sends the state by itself, later.
  if (match->matchInitData->scenarioName != "TutorialR02") co_yield sendState;
  co_yield AddGameLog(KavonGameLog("Log.Start.Game").WithHeaderType(LogHeaders::Header), *match);
  // No record is kept for a host that would never write it.
  if (match->host.writeSaveData) match->SaveInitialState(match->activeAccountID, startingState, seatsOf(*match));
  co_yield announce(*match, "GameStarted");
}

// ---- A resumed match

const PlayerSaveData* savedViewOf(const KavonPlayerEntity* player) {
  return player && player->match.saveData ? player->match.saveData->playerStates.Find(player->accountID) : nullptr;
}

// Where players share the device, a battle may have been left in the hands of the defender.
KavonPlayerEntity* deviceHolder(KavonMatch& match) {
  for (const AccountID& account : match.saveData ? match.saveData->selectionPlayers : match.SelectionPlayers()) {
    KavonPlayerEntity* player = match.GetPlayerEntity(account);
    if (player && !player->IsAI()) return player;
  }
  return match.GetHumanPlayer();
}

// A question that nobody waits for any more would never get its answer, and the device is where it belongs.
bool isShownAgain(const MessagePtr& message, KavonMatch& match) {
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  const IGameMessage* carried = sequence ? sequence->msg.get() : nullptr;
  if (const auto* question = dynamic_cast<const SelectionMessage*>(carried)) {
    return match.HasPendingResponse(question->counter);
  }
  return !match.IsPassAndPlay() || !dynamic_cast<const PassToPlayer*>(carried);
}

Steps<ActionPtr> showSavedView(KavonPlayerEntity* player) {
  const PlayerSaveData view = *savedViewOf(player);
  KavonMatch& match = player->match;
  // A device's files leave that state out, and what came since can't be shown without it.
  if (!view.lastState) {
    co_yield match.WholeState();
    co_return;
  }
  co_yield SendTo(view.lastState.Read(), *player);
  for (const Stored<NetworkMessageEvent>& stored : view.displayActions) {
    const MessagePtr message = stored.Read();
    if (isShownAgain(message, match)) match.DispatchMessage(player->accountID, message, false);
  }
}

Steps<ActionPtr> showObjectives(KavonPlaymat* playmat) {
  std::vector<Objective> objectives = playmat->GetAttributeValue(KavonAttributes::Objectives, {});
  if (objectives.empty()) co_return;
  co_yield AsSequence(ChangeAttribute(*playmat, KavonAttributes::Objectives, std::move(objectives)),
                      "UpdatedObjectives");
}

Steps<ActionPtr> openResumed(KavonMatch* match) {
  const bool playsAlone = match->IsSolo() || match->IsTutorial() || match->IsCampaign();
  // Where only the computer plays, nobody has a view to come back to, and whoever watches needs the state.
  if (match->GetHumanPlayer() && (playsAlone || (match->IsPassAndPlay() && match->GetCombatDetails()))) {
    KavonPlayerEntity* player = playsAlone ? match->GetHumanPlayer() : deviceHolder(*match);
    if (savedViewOf(player)) {
      co_yield Each(showSavedView(player));
      if (playsAlone) {
        co_yield Each(showObjectives(match->playmat));
      }
    }
  } else {
    co_yield match->WholeState();
  }
  co_yield announce(*match, "GameResumed");
}

}  // namespace

ActionPtr OpenNewMatch(KavonMatch& match) {
  return AsAction([&match] { return openNew(&match); }, match);
}

ActionPtr OpenResumedMatch(KavonMatch& match) {
  return AsAction([&match] { return openResumed(&match); }, match);
}

}  // namespace game
