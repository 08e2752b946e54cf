#pragma once

#include <functional>

#include "engine/actions/cost_action.h"
#include "game/enums.h"

// What abilities cost. Most costs are mere conditions, which look at the player whose turn it is when they are tested,
// and pay nothing. They are joined like all costs:
//
//   return HasWarriors(match)->Then(RecruitOnlyOnce(match));
namespace game {

class IWendrikPlayerProperties;
class KavonBoardNode;
class KavonMatch;
class KavonPlayerEntity;

// What the ability has found out by itself.
CostPtr BoolCost(bool canRun, Match& match);
// Any other condition.
CostPtr PlayerCondition(std::function<bool(KavonPlayerEntity& player)> holds, KavonMatch& match);

// ---- Cards

CostPtr HasCardInHandWith(std::function<bool(const Entity& card)> cardPredicate, KavonMatch& match);
// Of exactly that suit: a bird stands for no other here.
CostPtr HasCardTypeInHand(Suits suit, KavonMatch& match);
// A card for the clearing of such a building; a bird does for any.
CostPtr HasCardsInHandWithSuitThatMatchesBuildingTypes(BuildingTypes buildingType, KavonMatch& match);
// As many cards as a training costs for the clearing of one base; birds do for any.
CostPtr HasCardInHandWithSuitThatMatchesBase(KavonMatch& match);
// A card for one of the dominance cards that lie open; a bird does for any.
CostPtr HasCardInHandWithSuitThatMatchesDominanceCard(KavonMatch& match);
// Ten points, and no dominance card yet. A wanderer also needs a game of four, and somebody to join.
CostPtr ActivateDominanceCost(KavonMatch& match);

CostPtr NotExhausted(Entity& card);
// Can always be paid, by discarding that card.
CostPtr DiscardCost(Entity& card);

// ---- Pieces

// In the supply.
CostPtr HasWarriors(KavonMatch& match);
CostPtr HasTokensOfType(TokenTypes tokenType, KavonMatch& match);
// On the board.
CostPtr HasWarriorsInPlay(KavonMatch& match);
CostPtr ClearingExistsWith(std::function<bool(KavonBoardNode& clearing)> clearingPredicate, KavonMatch& match);

// ---- Of single factions, whose turn it must be. Those that need the class of a seat are defined beside it.

// The industrial faction hasn't recruited this turn. Paying notes down that it has.
CostPtr RecruitOnlyOnce(KavonMatch& match);
// The insurgents have room for another supporter.
CostPtr HasBaseOrLessThanMax(KavonMatch& match);

// The wanderer has a fresh item of that type.
CostPtr ItemExistsToExhaust(ItemTypes type, KavonMatch& match);

// The same, paid by exhausting one: of the satchel if there is one, else of a track, which it leaves. A rule may also
// yield this among its own steps.
class ExhaustItem : public CostAction {
 public:
  ExhaustItem(ItemTypes type, KavonMatch& match);

  bool CanBePaid(const Context& context) const override;

  // What was exhausted; none when there was nothing.
  Entity* item = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  KavonMatch& match;
  ItemTypes type;
};

CostPtr WendrikPositionHasRuin(KavonMatch& match);
// The pawn stands in a clearing with a piece that it could attack.
CostPtr OtherCombatantsInWendrikPawnLocation(KavonMatch& match);
// The pawn stands with a piece of somebody whom it could take a card from. False in the turn of any other faction.
CostPtr OtherPlayersInWendrikPawnLocation(KavonMatch& match);
// The same at any time, for any wanderer.
bool CanStealInPawnLocation(IWendrikPlayerProperties& wanderer);

}  // namespace game
