/*
 * Checks and pays what a wanderer's abilities cost: a fresh item of some type, a ruin, or other
 * players near the pawn. The conditions are predicates that look up the current player each time
 * they are checked, so one cost object can outlive a turn. ExhaustItem is the one cost here that
 * changes the match when it is paid.
 */
#include <algorithm>

#include "game/abilities/costs.h"
#include "game/board/kavon_board.h"
#include "game/cards/exhaust.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"
#include "runtime/log.h"

// What the abilities of a wanderer cost.
namespace game {
namespace {

// Throws std::bad_cast if it's the turn of a player who isn't a WendrikPlayer, so these costs
// belong on a wanderer's own abilities.
WendrikPlayer& currentWanderer(KavonMatch& match) { return dynamic_cast<WendrikPlayer&>(*match.CurrentPlayer()); }

CostPtr wandererCondition(std::function<bool(WendrikPlayer&)> holds, KavonMatch& match) {
  return Make<CheckPredicate>(
      [holds = std::move(holds), &match](const Context&) { return holds(currentWanderer(match)); }, match);
}

const Entity& placeOf(const IWendrikPlayerProperties& wanderer) { return *wanderer.Wendrik()->Parent(); }

}  // namespace

CostPtr ItemExistsToExhaust(ItemTypes type, KavonMatch& match) {
  return wandererCondition([type](WendrikPlayer& player) { return player.FreshItems(type) > 0; }, match);
}

ExhaustItem::ExhaustItem(ItemTypes type, KavonMatch& match) : CostAction(match), match(match), type(type) {}

bool ExhaustItem::CanBePaid(const Context&) const { return currentWanderer(match).FreshItems(type) > 0; }

Steps<ActionPtr> ExhaustItem::execute() {
  WendrikPlayer& player = currentWanderer(match);
  std::vector<Entity*> fresh = player.GetAllUnexhaustedItems();
  std::erase_if(fresh, [&](const Entity* other) { return ItemType(*other) != type; });
  if (fresh.empty()) {
    // Reached if the cost is executed although CanBePaid is false. The action ends with nothing
    // exhausted.
    LogError("No items of type {} exist for Wendrik to exhaust!", EnumUtil::ToString(type));
    co_return;
  }
  const auto inSatchel = std::ranges::find(fresh, player.satchel, &Entity::Parent);
  // An item in the satchel goes first, because the number of items on a track sets the extra
  // draws, refreshes and room. If there is none, the first fresh one in the order of AllItems is
  // taken.
  item = inSatchel == fresh.end() ? fresh.front() : *inSatchel;
  co_yield Make<Exhaust>(*item);
  co_yield Each(LeaveTrack(&player, item));
  // The name must match an entry in `itemEffects` in wendrik_player.cpp, or no effect is shown.
  co_yield player.GetHUDItemVFXAction(*item, "ExhaustItem");
}

CostPtr WendrikPositionHasRuin(KavonMatch& match) {
  return wandererCondition([](WendrikPlayer& player) { return RuinIn(placeOf(player)) != nullptr; }, match);
}

CostPtr OtherCombatantsInWendrikPawnLocation(KavonMatch& match) {
  const auto holds = [](WendrikPlayer& player) {
    const auto* node = dynamic_cast<const KavonBoardNode*>(&placeOf(player));
    // The pawn may stand in a forest, where this condition fails even if others are there.
    return node && node->IsClearing() && !player.GetPlayersToAid().empty();
  };
  return wandererCondition(holds, match);
}

CostPtr OtherPlayersInWendrikPawnLocation(KavonMatch& match) {
  const auto holds = [&match](const Context&) {
    // Unlike `currentWanderer`, this accepts any class with the wanderer's properties, and gives
    // false for other players instead of throwing.
    auto* wanderer = dynamic_cast<IWendrikPlayerProperties*>(match.CurrentPlayer());
    return wanderer && CanStealInPawnLocation(*wanderer);
  };
  return Make<CheckPredicate>(holds, match);
}

// Returns whether another player with cards in hand, or an automated opponent, has a piece where the pawn stands.
bool CanStealInPawnLocation(IWendrikPlayerProperties& wanderer) {
  const KavonPlayerEntity& thief = wanderer.self();
  return std::ranges::any_of(placeOf(wanderer).Children(), [&](const Entity* piece) {
    // A piece whose faction has no player in the match gives null and is skipped.
    const KavonPlayerEntity* victim = thief.match.GetPlayerForFaction(Faction(*piece));
    return victim && victim != &thief &&
           (FactionUtils::IsTickwellFaction(victim->faction) || !victim->hand->Children().empty());
  });
}

}  // namespace game
