#pragma once

#include "game/match/kavon_action.h"

// The shared supply of items.
namespace game {

// Returns the first item in the supply that the card gives, or nullptr.
Entity* SupplyItemFor(const Entity& card, const KavonMatch& match);

// Returns the area for an item that the player gains. A wanderer keeps some types of items on tracks.
KavonItemArea& ItemHomeOf(KavonPlayerEntity& player, const Entity& item);

// Takes an item from the supply. If the supply is unlimited, the item stays there, and the player gets a new one of its
// type.
class GetItemFromSupply : public KavonAction {
 public:
  GetItemFromSupply(Entity& item, KavonItemArea& destination)
      : KavonAction(destination.match), item(item), destination(destination) {}

  // The item that was moved to the destination.
  Entity* retrievedItem = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  Entity& item;
  KavonItemArea& destination;
};

}  // namespace game
