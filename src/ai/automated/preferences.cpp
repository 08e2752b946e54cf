/*
 * Supplies the building blocks for the bot's choices: measures that count pieces, orders made from
 * measures, and filters that list candidates. A caller filters and sorts the candidates, then
 * takes the greatest by an order. The lists are passed by value, so the filters work on copies.
 */
#include "ai/automated/preferences.h"

#include <algorithm>
#include <utility>

#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

namespace ai {

Preference Highest(Measure measure) {
  return OrderingOn([measure = std::move(measure)](const Entity* entity) { return measure(*entity); });
}

// Reverses the order, so of the measures 2 and 5, MaxBy() takes the 2.
Preference Lowest(Measure measure) { return Descending(Highest(std::move(measure))); }

Measure WarriorsOf(const KavonPlayerEntity& bot) {
  // Binds a copy of the faction, so the measure doesn't refer to the bot itself.
  return std::bind_front(MechanicalMindUtils::WarriorsOfFactionInClearing, bot.faction);
}

Measure EnemyWarriorsOf(const KavonPlayerEntity& bot) {
  return std::bind_front(MechanicalMindUtils::EnemyWarriorsInClearing, bot.faction);
}

Measure EnemyPiecesOf(const KavonPlayerEntity& bot) {
  return std::bind_front(MechanicalMindUtils::EnemyPiecesInClearing, bot.faction);
}

Nodes ClearingsFor(Suits order, Nodes nodes) {
  // Only clearings are asked for their suit. The order of the remaining nodes is kept.
  std::erase_if(nodes, [&](KavonBoardNode* node) { return !node->IsClearing() || !FitsSuit(order, Suit(*node)); });
  return nodes;
}

Nodes ClearingsFor(Suits order, const KavonMatch& match) { return ClearingsFor(order, match.playmat->board->nodes); }

Nodes ByPriority(Nodes clearings) {
  std::ranges::stable_sort(clearings, Before(MechanicalMindUtils::ClearingOrder));
  return clearings;
}

std::vector<Entity*> EnemiesToBattle(KavonPlayerEntity& bot, const Entity& clearing) {
  std::vector<Entity*> pieces = bot.GetBattleTargetsInClearing(clearing);
  // May leave an empty list, which callers have to expect.
  std::erase_if(pieces, [](const Entity* piece) { return MechanicalMindUtils::IsVornboticCoopAlly(*piece); });
  return pieces;
}

}  // namespace ai
