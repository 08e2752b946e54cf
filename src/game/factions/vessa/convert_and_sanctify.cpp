/*
 * Swaps an enemy's piece for one of the cult's, and swaps it back on undo. Both versions of
 * conspire() open an undo entry, pay, note and log the target, remove it, place the cult's piece
 * and then update who rules the clearing. Both versions of Undo() first take the cult's piece
 * away, then call restoreRemoved(), and call refund() last, when the supplies are filled again.
 */
#include "game/factions/vessa/convert_and_sanctify.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

Pieces replaceable(PieceTypes type, const KavonBoardNode& clearing, const VessaCultPlayer& cult) {
  if (!clearing.CanPlacePiece(cult)) return {};
  Pieces pieces = clearing.Children();
  // Example: of two enemy warriors, one warrior of the cult and one enemy building, the type
  // Warrior leaves just the two enemy warriors.
  std::erase_if(pieces, [&](const Entity* piece) {
    return PieceType(*piece) != type || Faction(*piece) == cult.faction || Faction(*piece) == Factions::Invalid;
  });
  return pieces;
}

Steps<ActionPtr> removeWithEffect(Entity* piece, std::string effect, VessaCultPlayer* cult, UndoNode* undo) {
  // The notes about the piece are made before it is removed, because its position and its clearing
  // can only be read while it still stands there.
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf({piece}));
  // Records the position of the piece, so that undoing returns it there. The order matters, because some questions
  // offer only the first piece of each faction.
  const auto position = std::ranges::find(piece->Parent()->Children(), piece) - piece->Parent()->Children().begin();
  co_yield undo->ChangeAttribute(KavonAttributes::Index, static_cast<int>(position));
  co_yield MoveCameraTo(*piece->Parent(), {.suppressForPlayer = cult});
  co_yield PlayFXAt(effect, *piece);
  // The removal gets the same undo entry, whose child nodes restoreRemoved() undoes before it
  // returns the piece.
  co_yield cult->RemoveThesePieces({piece}, *cult, /*combatRemove=*/false, /*makeHostile=*/true, undo);
}

// Puts back everything that the owner lost along with the piece, and then the piece itself. The piece must come last:
// its position was recorded when the other pieces were still in the clearing, so it is only right once they are back.
Steps<ActionPtr> restoreRemoved(Entity* piece, Entity* clearing, UndoNode* node) {
  co_yield Each(KavonUndoActions::UndoChildNodes(node));
  co_yield Make<Move>(*piece, *clearing, piece->match, node->GetAttributeValue(KavonAttributes::Index, Move::End));
}

// Reads the clearing from the piece's parent, so the line must be built before the piece is
// removed.
KavonGameLog lineOfReplacing(std::string_view key, const Entity& piece, int acolytes) {
  const Entity& clearing = *piece.Parent();
  return KavonGameLog(key).WithFaction(piece).WithSuit(clearing).WithAmt(acolytes).WithZoom(clearing);
}

}  // namespace

// ---- Convert

Pieces CultConvertAbility::targetsIn(KavonBoardNode& clearing) const {
  return replaceable(PieceTypes::Warrior, clearing, cult());
}

Steps<ActionPtr> CultConvertAbility::conspire(Entity* warrior) {
  VessaCultPlayer& player = cult();
  KavonBoardNode& clearing = ClearingOf(*warrior);
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield Each(payAcolytes(&undo));

  // Records the clearing and not the new warrior, because undoing a later move may bring back a different warrior.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing.entityID);
  co_yield AddGameLog(lineOfReplacing("log.cult.convert", *warrior, RequiredAcolytes()), match, &undo);
  co_yield Each(removeWithEffect(warrior, "Convert", &player, &undo));
  // Must be noted after the payment and before the new warrior is placed. Paid acolytes of the
  // cult's own faction are in the supply by now, so even a supply that was empty can provide a
  // warrior. If it holds just one, it is empty again after the next step, and the note would
  // wrongly be false.
  co_yield undo.ChangeAttribute(KavonAttributes::HasRecruited, !player.warriorArea->Children().empty());
  co_yield Make<DrawCard>(*player.warriorArea, clearing, match);
  // Waits until the enemy's warrior is gone and the cult's has arrived, so that the ruler is
  // worked out from the final pieces, before PostConvert is fired.
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield FireEvent("PostConvert", match);
  co_yield Each(countConspiracy(&undo));
}

Steps<ActionPtr> CultConvertAbility::Undo(UndoNode* node, Context) {
  Entity& clearing = *Noted(*node, KavonAttributes::ChosenEntity);
  // Comes first because the recruited warrior may be one of the paid acolytes. If the supply was
  // empty and two were paid, refund() finds both there only after this one has returned.
  if (node->GetAttributeValue(KavonAttributes::HasRecruited, false)) co_yield RecallWarriors(cult(), clearing);
  co_yield Each(restoreRemoved(&fromSupply(*Noted(*node, KavonAttributes::ChosenTargets).front()), &clearing, node));
  co_yield Each(refund(node));
}

std::shared_ptr<AIChoice> CultConvertAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, &IVessaJudgement::RankOfConverting);
}

// ---- Sanctify

Pieces CultSanctifyAbility::targetsIn(KavonBoardNode& clearing) const {
  // Gardens are looked up by suit. Once none is left for the suit of this clearing, its buildings
  // are no targets.
  return cult().NextGardenForSuit(Suit(clearing)) ? replaceable(PieceTypes::Building, clearing, cult()) : Pieces();
}

Steps<ActionPtr> CultSanctifyAbility::conspire(Entity* building) {
  VessaCultPlayer& player = cult();
  KavonBoardNode& clearing = ClearingOf(*building);
  // Dereferenced without a check, which relies on targetsIn() offering buildings only where a
  // garden is left.
  Entity& garden = *player.NextGardenForSuit(Suit(clearing));
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield Each(payAcolytes(&undo));

  // Notes the garden and not the clearing, because Undo() can find the clearing from where the
  // garden stands.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, garden.entityID);
  co_yield AddGameLog(lineOfReplacing("log.cult.sanctify", *building, RequiredAcolytes()), match, &undo);
  co_yield Each(removeWithEffect(building, "Sanctify", &player, &undo));
  co_yield Make<Move>(garden, clearing, match);
  if (!AbilityTriggerUtils::RemoveAbilityCanUndo(player)) co_yield ClearUndoStack(match);
  co_yield FireEvent("GardenPlaced", match);
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield FireEvent("PostSanctify", match);
  co_yield Each(countConspiracy(&undo));
}

Steps<ActionPtr> CultSanctifyAbility::Undo(UndoNode* node, Context) {
  Entity& garden = *Noted(*node, KavonAttributes::ChosenEntity);
  // Must be read before the garden moves back to its track, since its position is the only record
  // of the clearing.
  KavonBoardNode& clearing = ClearingOf(garden);

  const SequenceHelper sequence("UndoSanctify", match);
  co_yield sequence.Start();
  // The garden leaves before the building returns, because the building's index was noted when the
  // garden wasn't in the clearing yet.
  co_yield Make<Move>(garden, *cult().TrackFor(Suit(clearing)), match);
  co_yield Each(restoreRemoved(Noted(*node, KavonAttributes::ChosenTargets).front(), &clearing, node));
  co_yield Each(refund(node));
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> CultSanctifyAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, &IVessaJudgement::RankOfSanctifying);
}

}  // namespace game
