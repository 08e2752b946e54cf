#include "game/turn/match_action.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/player_setup_action.h"
#include "game/match/presentation_names.h"
#include "game/turn/checkpoints.h"
#include "game/turn/game_over.h"
#include "game/turn/opening.h"
#include "game/turn/reconnect.h"
#include "game/turn/setup_players.h"
#include "game/turn/turn_phases.h"

namespace game {
namespace {

// A match that nobody wins ends after this many turns, counted since it was loaded.
constexpr int maxTurns = 500;

}  // namespace

Steps<ActionPtr> MatchAction::execute() {
  if (match.scenarioAction) {
    co_yield WithContext(match.scenarioAction, *match.playmat);
    if (!isResume) co_yield Make<AssignNodeRulingFactions>(match);
  }
  co_yield isResume ? OpenResumedMatch(match) : OpenNewMatch(match);
  co_yield Each(match.PopRestoreActions());
  co_yield Each(setUp());
  if (isResume) {
    // The match may have been saved after pieces had changed, but before the new rulers of their clearings were
    // recorded.
    co_yield Each(CorrectRulingFactions(&match));
  }
  co_yield match.PassToPlayerAction(*match.CurrentPlayer());
  co_yield Each(playTurns());
  co_yield GameOver(match);
}

Steps<ActionPtr> MatchAction::setUp() {
  const int checkpoint = match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
  if (checkpoint == SetupCheckpoints::CompleteInOldSaves) {
    co_yield PlayerSetupActionUtils::SetTurnOnPlaymat(match, SetupCheckpoints::Complete);
  } else if (checkpoint < SetupCheckpoints::Complete) {
    co_yield Make<SetupPlayers>(match);
  }
}

Steps<ActionPtr> MatchAction::playTurns() {
  for (int turns = 0; turns < maxTurns && !match.WinnerExists() && !match.forceGameOver;) {
    const int questionsBefore = match.questionCount;
    co_yield Each(ReconnectablePhaseUtils::ReconnectOpenCombat(match.CurrentPlayer()));
    co_yield Make<PlayerTurnPhase>(*match.CurrentPlayer());
    if (match.WinnerExists()) break;
    if (!match.CurrentPlayer()->AtEndOfTurn()) {
      // The turn isn't over. If a person has undone a step of an earlier phase, this is normal, and the turn continues
      // from there. In all other cases the turn is stuck, and this loop might never end. So a stuck turn counts towards
      // `maxTurns`.
      if (match.CurrentPlayer()->IsAI() || match.questionCount == questionsBefore) ++turns;
      continue;
    }

    ++turns;
    co_yield FireEvent("PostPlayerTurn", match);
    co_yield Make<ModifyAttribute>(*match.playmat, TCAttributes::OnTurn, 1);
    co_yield Each(handOver());
  }
}

// Ends the turn of one player, and begins that of the next. The match is saved only once, after all of these steps. If
// it was saved earlier, a resumed match would give the previous player a second turn.
Steps<ActionPtr> MatchAction::handOver() {
  KavonPlayerEntity& previous = *match.CurrentPlayer();
  co_yield ChangeAttribute(previous, KavonAttributes::PlayerTurnLocation, Checkpoints::TurnStart);
  if (!BoughtEbblingServices(previous).empty()) {
    co_yield ChangeAttribute(previous, KavonAttributes::BoughtEbblingServices, std::vector<EbblingService>());
  }
  co_yield ResetTurnTimer(previous);
  co_yield ClearUndoStack(match);
  co_yield DropSpentUndoNodes(match);

  KavonPlayerEntity* const seated = match.NextPlayer();
  KavonPlayerEntity& next = seated ? *seated : previous;
  match.activeAccountID = next.accountID;
  co_yield match.PassToPlayerAction(next);
  co_yield AsSequence(ChangeAttribute(*match.playmat, KavonAttributes::CurrentTurnPlayer, next.accountID),
                      SequenceNames::PlayerTurn);
  // - clearDisplayActions: Deletes the messages stored for the previous player, who has seen them.
  // - dontSendNotification: Despite its name, this writes the save to disk at once. This is necessary if a computer
  //   player is next, because its turn usually isn't saved. If a person is next, the first step of that person's turn
  //   writes the save.
  // - force: Saves the match even if the previous player is a computer player.
  previous.SaveGame(
      {.nextPlayer = next.accountID, .clearDisplayActions = true, .dontSendNotification = next.IsAI(), .force = true});
}

}  // namespace game
