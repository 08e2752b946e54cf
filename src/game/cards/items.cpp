/*
 * Finds items in the shared supply and moves them to a player's area, creating a new item first if
 * the supply is unlimited.
 */
#include "game/cards/items.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/wendrik/wendrik_properties.h"
#include "game/setup/match_init_data.h"

namespace game {

Entity* SupplyItemFor(const Entity& card, const KavonMatch& match) {
  const std::vector<ItemTypes> types = ItemList(card);
  const std::vector<Entity*>& supply = match.playmat->itemArea->Children();
  // The order of the supply decides, not that of the card's list: if the supply holds A, B and the
  // card lists B, A, the result is A.
  const auto found = std::ranges::find_first_of(supply, types, {}, [](const Entity* item) { return ItemType(*item); });
  return found == supply.end() ? nullptr : *found;
}

KavonItemArea& ItemHomeOf(KavonPlayerEntity& player, const Entity& item) {
  const auto* wanderer = dynamic_cast<IWendrikPlayerProperties*>(&player);
  return wanderer ? wanderer->GetItemHome(item) : *player.GetItemArea();
}

Steps<ActionPtr> GetItemFromSupply::execute() {
  retrievedItem = &item;
  if (match.matchInitData->unlimitedItemSupply) {
    // The new item is first placed in the supply area, so the final move starts there in both
    // cases. Callers have to read retrievedItem afterwards, because it is no longer `item`.
    retrievedItem = &Create<KavonItem>(match, ItemType(item));
    retrievedItem->MoveTo(match.playmat->itemArea);
    if (ItemSource(item) != ItemSources::Invalid) {
      retrievedItem->SetAttribute(KavonAttributes::ItemSource, ItemSource(item));
    }
    co_yield Make<AddEntity>(*retrievedItem);
  }
  co_yield Make<Move>(*retrievedItem, destination, match);
}

}  // namespace game
