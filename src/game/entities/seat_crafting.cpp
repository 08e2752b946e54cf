/*
 * Decides whether a card can be crafted by combining three tests: the unexhausted crafting pieces
 * cover its cost, the items it gives are still in the shared item area, and no card with the same
 * content lies in the persistent area. CanCardBeCrafted needs all three, while
 * CanCraftExceptForItem searches the hand for a card that fails only because of its items.
 */
#include <algorithm>

#include "game/attributes.h"
#include "game/entities/craft_cost.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

// Which cards a seat can craft.
namespace game {
namespace {

// Returns whether the current player has the crafting pieces that the card costs. A card without a cost can't be
// crafted.
bool canPay(KavonMatch& match, const Entity& card) {
  const std::vector<Suits> cost = CraftCost(card);
  return !cost.empty() && PiecesToCraftWith(cost, match.CurrentPlayer()->GetUnexhaustedCraftLocations());
}

}  // namespace

std::vector<Entity*> KavonPlayerEntity::GetUnexhaustedCraftLocations() {
  std::vector<Entity*> pieces = GetCraftingLocations();
  // The pieces are erased from a local list, so an exhausted piece stays where it is and merely
  // can't pay.
  std::erase_if(pieces, [](const Entity* piece) { return IsExhausted(*piece); });
  return pieces;
}

bool KavonPlayerEntity::CanCardBeCrafted(const Entity& card, const Entity* /*inLocation*/,
                                         int /*withCraftingPieceDiff*/) {
  return canPay(match, card) && CraftableItemsExistForCard(card) && !IsDuplicateOfCraftedPersistentCard(card);
}

bool KavonPlayerEntity::CanCraftExceptForItem() {
  return std::ranges::any_of(hand->Children(), [&](const Entity* card) {
    return canPay(match, *card) && !CraftableItemsExistForCard(*card) &&
           !match.CurrentPlayer()->IsDuplicateOfCraftedPersistentCard(*card);
  });
}

bool KavonPlayerEntity::CraftableItemsExistForCard(const Entity& card) const {
  // A card that gives no items passes, because all_of is true for an empty list.
  return std::ranges::all_of(ItemList(card), [&](ItemTypes type) {
    return std::ranges::any_of(match.playmat->itemArea->Children(),
                               [&](const Entity* item) { return ItemType(*item) == type; });
  });
}

bool KavonPlayerEntity::IsDuplicateOfCraftedPersistentCard(const Entity& card) const {
  // A card with an empty archetype ID never counts as a duplicate, even next to another such card.
  const ArchetypeID content = ArchID(card);
  return content && std::ranges::any_of(persistentArea->Children(),
                                        [&](const Entity* crafted) { return ArchID(*crafted) == content; });
}

}  // namespace game
