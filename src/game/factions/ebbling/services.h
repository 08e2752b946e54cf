#pragma once

#include <memory>
#include <vector>

#include "game/match/kavon_action.h"

namespace game {

class EbblingCompanyPlayer;
struct ServiceInfo;

// Lets a player buy services of the trading faction at the start of the turn: one, and one more for each clearing where
// the player has a piece at a trade post. A card from the trader's hand goes to the buyer at once; riverboats and
// mercenaries last for the turn. The buyer pays with warriors from the supply. A wanderer exhausts items instead, and
// the trader is paid with warriors from its own supply.
//
// The buyer's RemainingBuyableEbblingServices is the number of services that may still be bought while this action
// runs, and 0 at all other times.
class BuyEbblingServices : public KavonAction {
 public:
  BuyEbblingServices(KavonPlayerEntity& buyer, EbblingCompanyPlayer& trader)
      : KavonAction(buyer.match), buyer(buyer), trader(trader) {}

 private:
  using Purchase = std::shared_ptr<ServiceInfo>;

  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> offer();
  Steps<ActionPtr> decline();
  Steps<ActionPtr> buy(EbblingService service);
  // chooseCard() and chooseItems() write the buyer's choice to the purchase, unless the buyer cancels.
  Steps<ActionPtr> chooseCard(Purchase purchase);
  Steps<ActionPtr> chooseItems(Purchase purchase);
  Steps<ActionPtr> pay(Purchase purchase);
  Steps<ActionPtr> deliver(Purchase purchase);
  Steps<ActionPtr> record(Purchase purchase);

  bool canBuy(EbblingService service) const;
  bool canBuyAny() const;
  int priceOf(EbblingService service) const;
  int remaining() const;
  ActionPtr setRemaining(int count) const;

  KavonPlayerEntity& buyer;
  EbblingCompanyPlayer& trader;
};

// Undoes a purchase, or the decision to buy nothing more.
Steps<ActionPtr> UndoBuyEbblingServices(UndoNode* node);

}  // namespace game
