#include "game/factions/wendrik/attacks.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/target_picker.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/factions/ostrel/field_hospital.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/undo_actions.h"

namespace game {

// ---- Battle

CostPtr WendrikBattleAbility::Cost(const Context&) {
  return BoolCost(!wanderer().GetTargetsToBattle().empty(), match)
      ->Then(OtherCombatantsInWendrikPawnLocation(match))
      ->Then(ItemExistsToExhaust(ItemTypes::Sword, match));
}

TargetInformations WendrikBattleAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetTargetsToBattle(),
                           "kavon.varne.abilities.WendrikAbilities.WendrikBattleAbility");
}

Steps<ActionPtr> WendrikBattleAbility::Action(Context context) {
  Entity* piece = GetAbilityEntityTarget(context);
  if (!piece) co_return;
  co_yield SetChosenAbility();
  co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/true, /*reportLog=*/true), *piece);
  co_yield ClearChosenAbility();
}

std::shared_ptr<AIChoice> WendrikBattleAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, -1, &IWendrikJudgement::BattleRank);
}

// ---- Strike

CostPtr WendrikStrikeAbility::Cost(const Context&) {
  return ItemExistsToExhaust(ItemTypes::Crossbow, match)
      ->Then(BoolCost(!wanderer().GetOpponentPiecesForStrike().empty(), match));
}

TargetInformations WendrikStrikeAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetOpponentPiecesForStrike(),
                           "kavon.varne.abilities.WendrikAbilities.WendrikStrikeAbility");
}

// A strike can't be undone if the owner reacts to losing the piece.
bool WendrikStrikeAbility::canBeTakenBack(const Entity& piece) const {
  if (auto* ostrel = dynamic_cast<OstrelBryxPlayer*>(piece.owningPlayer)) {
    return !KeepFieldHospitalIsPossible(*ostrel, piece);
  }
  return TokenType(piece) != TokenTypes::Sympathy && TokenType(piece) != TokenTypes::TradePost &&
         BuildingType(piece) != BuildingTypes::Garden && BuildingType(piece) != BuildingTypes::Base;
}

Steps<ActionPtr> WendrikStrikeAbility::Action(Context context) {
  Entity* piece = GetAbilityEntityTarget(context);
  if (!piece) co_return;
  WendrikPlayer& player = wanderer();
  KavonBoardNode& clearing = ClearingOf(*piece);
  KavonPlayerEntity& victim = OwnerOf(*piece);

  ++victim.crossbowStrikesTaken;
  co_yield Each(showUse("UseStrike"));
  if (auto* ostrel = dynamic_cast<OstrelBryxPlayer*>(&victim)) {
    co_yield Each(KeepFieldHospitalAction(ostrel, piece));
  }

  UndoNode* undo = nullptr;
  if (canBeTakenBack(*piece)) {
    const auto [node, add] = match.CreateNewUndoEntry(player, this);
    undo = &node;
    co_yield add;
    co_yield node.ChangeAttribute(KavonAttributes::ChosenEntity, piece->entityID);
    // Records the position of the piece among the pieces of the clearing, so that undoing the strike can put it back
    // there. The order matters, because some questions offer only the first piece of each faction.
    const auto position = std::ranges::find(clearing.Children(), piece) - clearing.Children().begin();
    co_yield node.ChangeAttribute(KavonAttributes::Index, static_cast<int>(position));
  } else {
    co_yield ClearUndoStack(match);
  }

  KavonGameLog line("Log.Strike");
  line.WithFaction(player).WithFaction2(victim).WithPiece(*piece).WithSuit(clearing).WithZoom(clearing);
  co_yield AddGameLog(std::move(line), match, undo);
  co_yield player.RemoveThesePieces({piece}, player, /*combatRemove=*/false, /*makeHostile=*/true, undo);
  co_yield Each(SpendItem(&player, ItemTypes::Crossbow, undo));
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield FireEvent("PostStrike", match);
}

// Undoes a strike, which has removed a piece, with the data that was recorded on `node`. If the strike made the owner
// of the piece hostile, the node's RelationshipStatus is the owner's relationship with the wanderer before the strike.
// The child nodes hold further consequences of removing the piece. The points for the strike have already been undone.
Steps<ActionPtr> WendrikStrikeAbility::Undo(UndoNode* node, Context) {
  WendrikPlayer& player = wanderer();
  Entity& piece = *Noted(*node, KavonAttributes::ChosenEntity);
  co_yield Make<Move>(piece, place(), match, node->GetAttributeValue(KavonAttributes::Index, Move::End));
  --OwnerOf(piece).crossbowStrikesTaken;
  if (const std::optional<int> zone = node->GetAttributeValue(KavonAttributes::RelationshipStatus)) {
    co_yield ChangeAttribute(*player.GetRelationshipToken(Faction(piece)), KavonAttributes::RelationshipStatus, zone);
  }
  co_yield Each(RefundItems(&player, ItemTypes::Crossbow, node));
  co_yield Each(KavonUndoActions::UndoChildNodes(node));
}

std::shared_ptr<AIChoice> WendrikStrikeAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, -1, &IWendrikJudgement::StrikeRank);
}

}  // namespace game
