#include "game/turn/opening.h"

#include <algorithm>
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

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
#include "game/battle/battle_phases.h"
#include "game/entities/kavon_playmat.h"
#include "game/lessons/steps_still_to_show.h"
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
  if (!match->matchInitData->scenarioRules.lessonSendsState) co_yield sendState;
  co_yield AddGameLog(KavonGameLog("Log.Start.Game").WithHeaderType(LogHeaders::Header), *match);
  // No record is kept for a host that would never write it.
  if (match->host.writeSaveData) match->SaveInitialState(match->activeAccountID, startingState, seatsOf(*match));
  co_yield announce(*match, "GameStarted");
}

// ---- A resumed match

// Returns the messages that led up to the saved state. If the match was saved within a sequence, the sequence is closed
// here. Questions are left out, because nobody waits for their answers anymore.
std::vector<MessagePtr> whatLedHere(const PlayerSaveData& view) {
  std::vector<MessagePtr> shown;
  std::vector<std::shared_ptr<StartSequence>> open;
  const int count = std::min(view.actionsBeforeCurrentState, static_cast<int>(view.displayActions.size()));
  for (int at = 0; at < count; ++at) {
    const MessagePtr message = view.displayActions[at] ? view.displayActions[at].Read() : nullptr;
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    if (!sequence || dynamic_cast<const SelectionMessage*>(sequence->msg.get())) continue;
    if (auto start = std::dynamic_pointer_cast<StartSequence>(sequence->msg)) open.push_back(std::move(start));
    if (dynamic_cast<const StopSequence*>(sequence->msg.get())) {
      if (open.empty()) continue;
      open.pop_back();
    }
    shown.push_back(message);
  }
  for (; !open.empty(); open.pop_back()) {
    const auto stop = Make<StopSequence>();
    stop->gameID = open.back()->gameID;
    stop->sequenceID = open.back()->sequenceID;
    stop->name = open.back()->name;
    shown.push_back(Make<SequenceMessage>(SequenceID(), stop));
  }
  return shown;
}

std::optional<KavonTutorialAction> stepIn(const MessagePtr& message) {
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  const auto* event = sequence ? dynamic_cast<const TutorialEvent*>(sequence->msg.get()) : nullptr;
  if (!event || event->tutorialActions.empty()) return {};
  return KavonTutorialAction::From(*event->tutorialActions.front());
}

void dropWhatWasTold(std::vector<MessagePtr>& shown, const std::vector<std::string>& told) {
  std::vector<KavonTutorialAction> steps;
  for (const MessagePtr& message : shown)
    if (auto step = stepIn(message)) steps.push_back(*std::move(step));
  const std::vector<bool> isLeft = StepsStillToShow(steps, told);
  std::size_t at = 0;
  std::erase_if(shown, [&](const MessagePtr& message) { return stepIn(message) && !isLeft[at++]; });
}

// Shows the player again what happened before the match was left. First sends `view.lastState`, the last complete state
// that the player had seen. Then sends the messages that followed it. Does nothing during a battle, which is shown
// again when it continues. The messages stay in the record, in case the player leaves again before seeing them.
Steps<ActionPtr> recall(KavonPlayerEntity* player, PlayerSaveData view) {
  KavonMatch& match = player->match;
  if (!view.lastState || CurrentBattlePhase(match) != ServerPhases::None) co_return;
  std::vector<MessagePtr> messages = whatLedHere(view);
  if (view.told) dropWhatWasTold(messages, *view.told);
  if (messages.empty()) co_return;
  co_yield SendTo(view.lastState.Read(), *player);
  PlayerSaveData& anew = match.saveData->playerStates[player->accountID];
  anew.lastState = view.lastState;
  for (const MessagePtr& message : messages) match.DispatchMessage(player->accountID, message, true);
  anew.actionsBeforeCurrentState = static_cast<int>(anew.displayActions.size());
}

// Clears the record of what each player was shown, and begins it again with the saved state. The resumed match
// continues from this state, so whatever came after it will happen and be recorded again.
void startViewsAnew(SaveData& record) {
  for (auto& [account, view] : record.playerStates)
    view = {.lastState = record.currentState, .told = view.told.value_or(std::vector<std::string>())};
}

Steps<ActionPtr> showObjectives(KavonPlaymat* playmat) {
  std::vector<Objective> objectives = playmat->GetAttributeValue(KavonAttributes::Objectives, {});
  if (objectives.empty()) co_return;
  co_yield AsSequence(ChangeAttribute(*playmat, KavonAttributes::Objectives, std::move(objectives)),
                      "UpdatedObjectives");
}

Steps<ActionPtr> openResumed(KavonMatch* match) {
  KavonPlayerEntity* alone =
      match->IsSolo() || match->IsTutorial() || match->IsCampaign() ? match->GetHumanPlayer() : nullptr;
  const PlayerSaveData* kept =
      alone && match->saveData ? match->saveData->playerStates.Find(alone->accountID) : nullptr;
  PlayerSaveData view = kept ? *kept : PlayerSaveData();
  if (match->saveData) startViewsAnew(*match->saveData);
  if (kept) co_yield Each(recall(alone, std::move(view)));
  // Sends everybody the current state of the match, because the rules continue from this state. recall() may have shown
  // an older one.
  co_yield match->WholeState();
  if (alone) co_yield Each(showObjectives(match->playmat));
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
