#include "game/factions/skerra/skerra_undo.h"

#include "engine/actions/entity_actions.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/exhaust.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/rules/move_pieces.h"
#include "game/rules/undo_actions.h"

// The functions that undo the steps of the decree faction. When they run, the turn location and the log have already
// been restored. To let the player use a card of the decree again, it is enough to unexhaust it.
namespace game {
namespace {

SkerraDynastiesPlayer& playerOf(const UndoNode& node) {
  return *dynamic_cast<KavonMatch&>(node.match).GetPlayerOfType<SkerraDynastiesPlayer>();
}

Steps<ActionPtr> undoRecruit(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  for (const Entity* clearing : Noted(*node, KavonAttributes::ChosenTargets))
    co_yield RecallWarriors(player, *clearing);
  if (Entity* card = Noted(*node, KavonAttributes::ChosenEntity)) co_yield Make<Unexhaust>(*card);
}

Steps<ActionPtr> undoMove(UndoNode* node) {
  co_yield Each(TakeBackMove(node));
  if (Entity* card = Noted(*node, KavonAttributes::ChosenEntity)) co_yield Make<Unexhaust>(*card);
}

// Doesn't update who rules the clearing. The faction can only build in a clearing that it already rules, so it still
// rules the clearing without the building.
Steps<ActionPtr> undoBuild(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  KavonMatch& match = player.match;
  co_yield Make<Move>(*Noted(*node, KavonAttributes::ChosenEntity), *player.roosts, match);
  if (Entity* card = Noted(*node, KavonAttributes::ChosenAbility)) co_yield Make<Unexhaust>(*card);
}

Steps<ActionPtr> undoRestoreRoost(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  const Pieces roosts = Noted(*node, KavonAttributes::PossibleAvailableSelections);
  const Entity* clearing = roosts.empty() ? nullptr : roosts.front()->Parent();
  co_yield MoveAll(roosts, *player.roosts);
  if (!clearing) co_return;
  co_yield RecallWarriors(player, *clearing, static_cast<int>(Noted(*node, KavonAttributes::ChosenTargets).size()));
}

// Returns to the question of which cards to add to the decree. The cards that were added stay there, and the player may
// move them back to the hand.
Steps<ActionPtr> returnToDecree(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  co_yield ChangeAttribute(player, KavonAttributes::DecreesAssignedThisTurn,
                           node->GetAttributeValue(KavonAttributes::DecreesAssignedThisTurn, {}));
  co_yield ChangeAttribute(player, KavonAttributes::RemainingActions,
                           node->GetAttributeValue(KavonAttributes::RemainingActions, 0));
  co_yield ChangeAttribute(*player.match.playmat, KavonAttributes::SelectionPhase, 1);
  co_yield ChangeAttribute(player, KavonAttributes::ConfirmedDecreeSelection, false);
}

}  // namespace

void RegisterSkerraUndoHandlers() {
  KavonUndoActions::Add(ActionUndoIDs::SkerraRecruitUndo, undoRecruit);
  KavonUndoActions::Add(ActionUndoIDs::SkerraMoveUndo, undoMove);
  KavonUndoActions::Add(ActionUndoIDs::SkerraBuildUndo, undoBuild);
  KavonUndoActions::Add(ActionUndoIDs::SkerraRestoreRoost, undoRestoreRoost);
  KavonUndoActions::Add(ActionUndoIDs::SkerraReturnToDecreeAssignment, returnToDecree);
}

}  // namespace game
