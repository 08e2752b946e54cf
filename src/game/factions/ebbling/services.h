#pragma once

#include <memory>
#include <vector>

#include "game/match/kavon_action.h"

namespace game {

class EbblingCompanyPlayer;
struct ServiceInfo;

// At the start of its turn a player may buy from the trading faction: one service, and one more for each trade post
// that it has a piece at. A card of the trader's hand changes hands at once; riverboats and mercenaries last the turn.
// The price is paid in warriors of the supply. A wanderer exhausts items instead, and the trader pays itself.
//
// The buyer's RemainingBuyableEbblingServices tells how many are left while this runs, and is 0 at all other times.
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
  // These fill in the purchase, unless the buyer cancels.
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

// Takes back a purchase, or the refusal of one.
Steps<ActionPtr> UndoBuyEbblingServices(UndoNode* node);

}  // namespace game
