/*
 * Works out where a player can attack, either at once or after a move, from data that the
 * constructor gathers once. It stores the pieces the player may battle, and groups the warriors
 * that can move into one troop for each clearing. Questions about attacking now read the first
 * list, and questions about moving read the troops.
 */
#include "ai/anti_leader/reach.h"

#include <algorithm>

#include "game/attributes.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"

namespace ai {
namespace {

// The move itself costs an action, so a faction that pays with actions needs two. For OstrelBryx,
// a bird card in the hand counts as one more: 1 action and 1 bird card are enough. The wanderer
// needs a fresh sword instead. For the rest, HasBattleCardFor decides, which is false without a
// decree.
bool hasSpareAttackAfterMove(KavonPlayerEntity& player, const Entity& destination) {
  const int actions = player.GetAttributeValue(KavonAttributes::RemainingActions, 0);
  if (player.faction == Factions::OstrelBryx) {
    const auto isBird = [](const Entity* card) { return Suit(*card) == Suits::Bird; };
    return actions + std::ranges::count_if(player.hand->Children(), isBird) > 1;
  }
  if (player.faction == Factions::FenlowAlliance) return actions > 1;
  if (auto* wanderer = dynamic_cast<WendrikPlayer*>(&player)) return wanderer->FreshItems(ItemTypes::Sword) > 0;
  return HasBattleCardFor(player, Suit(destination));
}

}  // namespace

Reach::Reach(KavonPlayerEntity& source) : source(source), battleTargets(source.GetTargetsToBattle()) {
  for (const Entity* warrior : source.GetNodeToMoveFromWarriors()) {
    auto* node = dynamic_cast<KavonBoardNode*>(warrior->Parent());
    auto troop = std::ranges::find(troops, node, &Troop::node);
    // The iterator has to be replaced by the one that insert returns, because growing the vector
    // invalidates the old one. The count then starts at 0 and is raised below, for a new troop as
    // for a known one.
    if (troop == troops.end()) troop = troops.insert(troop, {node, 0});
    ++troop->warriors;
  }
}

bool Reach::CanAttackIn(const Entity& clearing) const {
  return std::ranges::count(battleTargets, &clearing, &Entity::Parent) > 0;
}

bool Reach::CanAttackTarget(const KavonPlayerEntity& target, const Clearings& among) const {
  return std::ranges::any_of(
      battleTargets, [&](const Entity* piece) { return piece->owningPlayer == &target && among(*piece->Parent()); });
}

bool Reach::CanMoveToTarget(const KavonPlayerEntity& target, const Clearings& among) const {
  const auto leadsToBattle = [&](const KavonBoardNode* node) {
    // The caller's condition comes last, so it is asked only about clearings that have passed the
    // other checks.
    return std::ranges::count(troops, node, &Troop::node) == 0 &&
           std::ranges::count(node->Children(), &target, &Entity::owningPlayer) > 0 &&
           hasSpareAttackAfterMove(source, *node) && among(*node);
  };
  return std::ranges::any_of(troops, [&](const Troop& troop) {
    return std::ranges::any_of(AsEntities<KavonBoardNode>(source.GetNodesToMoveTo(*troop.node, 0), source.match),
                               leadsToBattle);
  });
}

Reach::Troop Reach::LargestNeighbor(const Entity& clearing) const {
  Troop largest;
  for (const Troop& troop : troops) {
    // The search starts from an empty troop with 0 warriors, so if no troop is next to the
    // clearing, the result has a null node.
    if (troop.warriors > largest.warriors && std::ranges::count(troop.node->Neighbors(), &clearing)) largest = troop;
  }
  return largest;
}

bool HasBattleCardFor(const KavonPlayerEntity& player, Suits suit) {
  const auto* skerra = dynamic_cast<const SkerraDynastiesPlayer*>(&player);
  return skerra &&
         std::ranges::any_of(skerra->battleDecree->Children(), [&](const Entity* card) { return Suit(*card) == suit; });
}

}  // namespace ai
