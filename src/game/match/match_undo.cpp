#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"
#include "game/rules/gain_vp.h"
#include "game/rules/undo_actions.h"

// What this game adds to the undo and the log of the engine.
namespace game {
namespace {

Phases phaseOf(const KavonPlaymat& playmat) {
  return playmat.GetAttributeValue(KavonAttributes::Phase, Phases::Birdsong);
}

// Returns the place where the step happened, according to its entries in the game log; nullptr if they don't name one.
Entity* placeOf(const UndoNode& node, KavonMatch& match) {
  const std::vector<int> lines = node.GetAttributeValue(TCAttributes::LogIndices, {});
  if (lines.empty()) return nullptr;
  for (const SerializedGameLog& line : match.LogHolder()->GetAttributeValue(TCAttributes::GameLogs, {})) {
    if (!std::ranges::count(lines, line.attributes->GetAttributeValue(TCAttributes::LogIndex, -1))) continue;
    if (Entity* place = FindEntity(match, line.attributes->GetAttributeValue(KavonAttributes::ZoomArea))) {
      return place;
    }
  }
  return nullptr;
}

// Removes all points that were scored by the step of `node` and by its consequences.
ActionPtr takeBackPoints(UndoNode& node, KavonMatch& match) {
  int points = 0;
  for (const Entity* each : node.Descendents()) points += VictoryPoints(*each);
  return points > 0 ? UndoGainVP(points, match, placeOf(node, match)) : Make<NoopAction>(match);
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
  // Returns to the point of the turn at which the step began. The actions that undo steps of the set-up do this
  // themselves.
  const auto phase = node->GetAttributeValue(KavonAttributes::Phase);
  if (phase && phase != Phases::Setup) {
    // Don't save the game here: the step has left the undo stack, but nothing that it did has been undone yet.
    const int location = node->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
    // The number of remaining actions only applies to the current step of the turn. If undoing leads back to another
    // step, the number is reset. If the node has recorded the earlier number, BeforeUndo() restores it below.
    const bool leavesActions = undoPlayer->GetAttributeValue(KavonAttributes::RemainingActions, 0) > 0;
    if (leavesActions && location != undoPlayer->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0)) {
      co_yield ChangeAttribute(*undoPlayer, KavonAttributes::RemainingActions, 0);
    }
    co_yield ChangeAttribute(*undoPlayer, KavonAttributes::PlayerTurnLocation, location);
    if (phase != phaseOf(*playmat)) co_yield ChangeAttribute(*playmat, KavonAttributes::Phase, phase);
  }
  co_yield Each(static_cast<KavonPlayerEntity*>(undoPlayer)->BeforeUndo(node));
  co_yield takeBackPoints(*node, *this);
  co_yield Each(UndoGameLogs(this, node));
}

Steps<ActionPtr> KavonMatch::AfterUndo(PlayerEntity* undoPlayer, UndoNode* node) {
  // Clearings may have another ruler now: pieces have moved back, and mercenaries only count in some phases. During the
  // set-up, factions don't rule yet.
  if (node->GetAttributeValue(KavonAttributes::Phase) != Phases::Setup) co_yield Each(CorrectRulingFactions(this));
  static_cast<KavonPlayerEntity*>(undoPlayer)->SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> KavonMatch::GetUndoActionsForActionID(ActionUndoID id, UndoNode* node) {
  return KavonUndoActions::GetActionForID(id, node);
}

Entity*& KavonMatch::LogHolder() { return playmat->logHolder; }
std::string KavonMatch::GetLogHolderName() const { return EntityNames::LogHolder; }

}  // namespace game
