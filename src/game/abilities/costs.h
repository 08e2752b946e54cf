#pragma once

#include <functional>

#include "engine/actions/cost_action.h"
#include "game/enums.h"

// The costs of abilities. Most of them only check a condition, and nothing is paid. If the condition is about a player,
// it checks the player whose turn it is at that time. Costs can be combined:
//
//   return HasWarriors(match)->Then(RecruitOnlyOnce(match));
namespace game {

class IWendrikPlayerProperties;
class KavonBoardNode;
class KavonMatch;
class KavonPlayerEntity;

// A condition whose result the ability has already computed.
CostPtr BoolCost(bool canRun, Match& match);
// A condition that is checked for the current player.
CostPtr PlayerCondition(std::function<bool(KavonPlayerEntity& player)> holds, KavonMatch& match);

// ---- Cards

CostPtr HasCardInHandWith(std::function<bool(const Entity& card)> cardPredicate, KavonMatch& match);
// Checks that the player has a card of exactly this suit in hand. A bird card doesn't count as any other suit.
CostPtr HasCardTypeInHand(Suits suit, KavonMatch& match);
// Checks that the player has a building of this type on the board, and a card that fits the suit of its clearing. Bird
// cards fit any suit.
CostPtr HasCardsInHandWithSuitThatMatchesBuildingTypes(BuildingTypes buildingType, KavonMatch& match);
// Checks that the player has a base on the board, and enough cards for a training at this base. They have to fit the
// suit of its clearing. Bird cards fit any suit.
CostPtr HasCardInHandWithSuitThatMatchesBase(KavonMatch& match);
// Checks that a card in hand fits the suit of a dominance card that can be claimed. Bird cards fit any suit.
CostPtr HasCardInHandWithSuitThatMatchesDominanceCard(KavonMatch& match);
// Checks that the player has at least ten points, and no activated dominance card yet. A wanderer also needs a match of
// at least four players, and somebody to form a coalition with.
CostPtr ActivateDominanceCost(KavonMatch& match);

CostPtr NotExhausted(Entity& card);
// This cost is paid by discarding the card, which is always possible.
CostPtr DiscardCost(Entity& card);

// ---- Pieces

// These two look for pieces in the player's supply.
CostPtr HasWarriors(KavonMatch& match);
CostPtr HasTokensOfType(TokenTypes tokenType, KavonMatch& match);
// Checks that the player has a warrior on the board.
CostPtr HasWarriorsInPlay(KavonMatch& match);
CostPtr ClearingExistsWith(std::function<bool(KavonBoardNode& clearing)> clearingPredicate, KavonMatch& match);

// ---- Costs of single factions
//
// Only check these in the turn of the faction that they are for. Costs that need the player class of a faction are
// defined in its folder.

// Checks that the industrial faction hasn't recruited yet in this turn. Paying this cost records that it has.
CostPtr RecruitOnlyOnce(KavonMatch& match);
// Checks that the insurgents have room for another supporter.
CostPtr HasBaseOrLessThanMax(KavonMatch& match);

// Checks that the wanderer has an item of this type that is neither exhausted nor damaged.
CostPtr ItemExistsToExhaust(ItemTypes type, KavonMatch& match);

// Like ItemExistsToExhaust(), but this cost is paid by exhausting such an item. If the satchel has one, that item is
// used. Otherwise, an item on a track is used, and moves to the satchel. ExhaustItem is also a normal action, so a rule
// can yield it to exhaust an item.
class ExhaustItem : public CostAction {
 public:
  ExhaustItem(ItemTypes type, KavonMatch& match);

  bool CanBePaid(const Context& context) const override;

  // The item that was exhausted, or nullptr if there was none of this type.
  Entity* item = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  KavonMatch& match;
  ItemTypes type;
};

CostPtr WendrikPositionHasRuin(KavonMatch& match);
// Checks that the wanderer's pawn is in a clearing with a piece of another faction.
CostPtr OtherCombatantsInWendrikPawnLocation(KavonMatch& match);
// Checks that the wanderer's pawn is at the same node as a piece of a player whom it could steal a card from. If the
// current player isn't a wanderer, this can't be paid.
CostPtr OtherPlayersInWendrikPawnLocation(KavonMatch& match);
// Returns whether this wanderer could steal a card at its pawn's location. Unlike OtherPlayersInWendrikPawnLocation(),
// this doesn't depend on whose turn it is.
bool CanStealInPawnLocation(IWendrikPlayerProperties& wanderer);

}  // namespace game
