#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/rules/undo_actions.h"

// What this game adds to the undo and the log of the engine.
namespace game {
namespace {

Phases phaseOf(const KavonPlaymat& playmat) {
  return playmat.GetAttributeValue(KavonAttributes::Phase, Phases::Birdsong);
}

}  // namespace

KavonMatch::UndoEntry KavonMatch::CreateNewUndoEntry(KavonPlayerEntity& player, const AbilityDefinition* ability) {
  UndoNode& node = Create<UndoNode>(*this, &player, ability);
  return {node,
          AsAction({node.Add(), node.ChangeAttribute(KavonAttributes::PlayerTurnLocation, player.CurrentTurnLocation()),
                    node.ChangeAttribute(KavonAttributes::Phase, phaseOf(*playmat))},
                   *this)};
}

Entity* KavonMatch::GetUndoEntity() { return playmat->undoStack; }
Entity* KavonMatch::GetRedoEntity() { return playmat->box; }

bool KavonMatch::GameSpecificUndoIsAvailable(PlayerEntity* selectingPlayer) {
  const auto* player = dynamic_cast<KavonPlayerEntity*>(selectingPlayer);
  return GetUndoEntity() && (!player || player->NotDisabled("Undo"));
}

Steps<ActionPtr> KavonMatch::GameSpecificUndoBehavior(PlayerEntity* undoPlayer, UndoNode* node) {
  // Whatever takes back a step of the set-up goes back there itself.
  const auto phase = node->GetAttributeValue(KavonAttributes::Phase);
  if (phase && phase != Phases::Setup) {
    // The game isn't saved here: the step is off the stack, but all that it did still stands.
    const int location = node->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
    // Actions are counted for one part of the turn. Where they were noted down, they come back below.
    const bool leavesActions = undoPlayer->GetAttributeValue(KavonAttributes::RemainingActions, 0) > 0;
    if (leavesActions && location != undoPlayer->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0)) {
      co_yield ChangeAttribute(*undoPlayer, KavonAttributes::RemainingActions, 0);
    }
    co_yield ChangeAttribute(*undoPlayer, KavonAttributes::PlayerTurnLocation, location);
    if (phase != phaseOf(*playmat)) {
      co_yield ChangeAttribute(*playmat, KavonAttributes::Phase, phase);
      // Hired warriors count in some phases only.
      if (GetPlayerForFaction(Factions::EbblingCompany)) co_yield Make<AssignNodeRulingFactions>(*this);
    }
  }
  co_yield Each(static_cast<KavonPlayerEntity*>(undoPlayer)->BeforeUndo(node));
  co_yield Each(UndoGameLogs(this, node));
}

void KavonMatch::AfterUndo(PlayerEntity& undoPlayer) {
  static_cast<KavonPlayerEntity&>(undoPlayer).SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> KavonMatch::GetUndoActionsForActionID(ActionUndoID id, UndoNode* node) {
  return KavonUndoActions::GetActionForID(id, node);
}

Entity*& KavonMatch::LogHolder() { return playmat->logHolder; }
std::string KavonMatch::GetLogHolderName() const { return EntityNames::LogHolder; }

}  // namespace game
