/*
 * Holds what all conspiracies share: when one is offered, what it can target, what it costs and
 * how the payment is returned. Cost() and Targets() walk the same outcast clearings and ask the
 * subclass about each. Action() passes the chosen piece to the subclass's conspire(), which calls
 * payAcolytes() and countConspiracy() itself. These two leave notes on an undo node, and refund()
 * reads them back.
 */
#include "game/factions/vessa/conspiracy.h"

#include <algorithm>
#include <iterator>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/rules/ability_triggers.h"
#include "runtime/log.h"

namespace game {
namespace {

constexpr int conspiraciesForAchievement = 3;

// Returns the supply of the player who owns the acolyte. With the conquest rule, this may be a player other than the
// cult.
Entity& supplyOf(const Entity& acolyte) { return *dynamic_cast<KavonPlayerEntity&>(*acolyte.owningPlayer).warriorArea; }

}  // namespace

Conspiracy::Conspiracy(KavonMatch& match, const AbilityID& id, std::string name, int acolyteCost)
    : CultAbility(match, id, std::move(name), {.type = AbilityTypes::BirdsongActivated}) {
  // The price comes in as an argument because the subclass's BaseAcolyteCost() can't be called
  // while the base class is still being constructed.
  SetAttribute(KavonAttributes::Cost, acolyteCost);
}

int Conspiracy::RequiredAcolytes() const {
  return cult().OutcastType() == OutcastTypes::Hated ? BaseAcolyteCost() - 1 : BaseAcolyteCost();
}

CostPtr Conspiracy::Cost(const Context&) {
  const auto isPossible = [this](KavonBoardNode* clearing) { return isPossibleIn(*clearing); };
  // Only checks and takes nothing. Without any outcast clearing, any_of is false, so the
  // conspiracy isn't offered however many acolytes there are.
  return BoolCost(std::ssize(cult().acolytes->Children()) >= RequiredAcolytes() &&
                      std::ranges::any_of(cult().OutcastClearings(), isPossible),
                  match);
}

TargetInformations Conspiracy::Targets(Context&) {
  Pieces targets;
  for (KavonBoardNode* clearing : cult().OutcastClearings()) {
    std::ranges::copy(targetsIn(*clearing), std::back_inserter(targets));
  }
  return BuildEntityListTI(targets, prompt());
}

Steps<ActionPtr> Conspiracy::Action(Context context) {
  Entity* target = GetAbilityEntityTarget(context);
  if (!target) co_return;
  if (!dynamic_cast<KavonBoardNode*>(target->Parent())) {
    LogError("Tried to use {0} on an Entity with no KavonBoardNode parent! {1}", name, target->ToString());
    co_return;
  }

  co_yield SetChosenAbility();
  co_yield Each(conspire(target));
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(cult(), {.saveGame = true});
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> Conspiracy::payAcolytes(UndoNode* undo) const {
  Pieces acolytes = cult().acolytes->Children();
  // Example with a price of 2: the order enemy, own, own becomes own, own, enemy, so both own
  // warriors are spent and the enemy's stays.
  std::ranges::stable_partition(acolytes, [this](const Entity* one) { return Faction(*one) == cult().faction; });
  const Pieces spent = FirstOf(acolytes, RequiredAcolytes());
  if (undo) co_yield undo->ChangeAttribute(KavonAttributes::FundsPaidForCurrentAction, IDsOf(spent));
  for (Entity* acolyte : spent) co_yield Make<Move>(*acolyte, supplyOf(*acolyte), match);
}

Steps<ActionPtr> Conspiracy::countConspiracy(UndoNode* undo) const {
  const int before = cult().GetAttributeValue(KavonAttributes::ConspiraciesThisTurn, 0);
  co_yield ChangeAttribute(cult(), KavonAttributes::ConspiraciesThisTurn, before + 1);
  if (undo) co_yield undo->ChangeAttribute(KavonAttributes::ConspiraciesThisTurn, before);
  // Tests for equality, so that a fourth conspiracy in the same turn doesn't report the
  // achievement again.
  if (before + 1 == conspiraciesForAchievement) {
    co_yield GeneralAchievementEvent(cult().accountID, {"conspiracy_thrice"}, match);
  }
}

Steps<ActionPtr> Conspiracy::refund(UndoNode* node) const {
  co_yield ChangeAttribute(cult(), KavonAttributes::ConspiraciesThisTurn,
                           node->GetAttributeValue(KavonAttributes::ConspiraciesThisTurn, 0));
  for (Entity* spent : Noted(*node, KavonAttributes::FundsPaidForCurrentAction)) {
    // Picks the substitute just before each move. If A was spent but is now on the board, B may go
    // in its place; when B's own turn comes, it is no longer in the supply, and a further warrior
    // is taken.
    co_yield Make<Move>(fromSupply(*spent), *cult().acolytes, match);
  }
}

Entity& Conspiracy::fromSupply(Entity& warrior) {
  Entity& supply = supplyOf(warrior);
  return warrior.Parent() == &supply || supply.Children().empty() ? warrior : *supply.Children().front();
}

Steps<ActionPtr> SetConspiracyCosts(VessaCultPlayer* cult) {
  for (Entity* ability : Pieces(cult->abilities->Children())) {
    const auto* conspiracy = dynamic_cast<Conspiracy*>(ability);
    if (conspiracy) co_yield ChangeAttribute(*ability, KavonAttributes::Cost, conspiracy->RequiredAcolytes());
  }
}

}  // namespace game
