#pragma once

#include "game/match/kavon_action.h"

// The shared supply of items.
namespace game {

// The first item of the supply that the card gives, or none.
Entity* SupplyItemFor(const Entity& card, const KavonMatch& match);

// Where an item goes that the player gains: a wanderer keeps some kinds on tracks.
KavonItemArea& ItemHomeOf(KavonPlayerEntity& player, const Entity& item);

// Takes an item of the supply. Where the supply is unlimited it stays there, and one like it is made.
class GetItemFromSupply : public KavonAction {
 public:
  GetItemFromSupply(Entity& item, KavonItemArea& destination)
      : KavonAction(destination.match), item(item), destination(destination) {}

  // The item that has arrived.
  Entity* retrievedItem = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  Entity& item;
  KavonItemArea& destination;
};

}  // namespace game
