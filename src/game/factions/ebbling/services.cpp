/*
 * Runs a buyer's offer of services from start to end. The number of purchases is set once, then
 * each pass of a loop shows the buttons and carries out one purchase, undo or refusal. A purchase
 * is built up in one shared ServiceInfo, which goes through choosing, paying, delivering and
 * recording, and is kept in the undo node. The buyer's count of remaining services ties these
 * steps together: a purchase lowers it, a refusal sets it to 0, and an undo puts back the value
 * noted in the node.
 */
#include "game/factions/ebbling/services.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/exhaust.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/funds.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

// The buttons for the buyer and the log lines below are in the order of the enum EbblingService.
constexpr auto& servicesOnOffer = EbblingCompanyPlayer::EbblingServices;
// record() uses the enum value of the service as the index here, so an added service needs its log
// line at the same position.
constexpr std::array purchaseLogs = {"log.buy.service.hand", "log.buy.service.riverboats",
                                     "log.buy.service.mercenaries"};

ActionPtr showService(const char* effect, EbblingService service, KavonPlayerEntity& buyer) {
  const std::vector<std::string> tags = {EnumUtil::ToString(service)};
  return PlayFXAt(effect, buyer, ObjectAttributes().Has(KavonAttributes::VFXTags, tags));
}

// Adds `sold` to the recorded number of sales in this turn. A computer player sets its prices by these records.
ActionPtr countSale(EbblingCompanyPlayer& trader, EbblingService service, int sold) {
  // The count is kept under the value that OnTurn() gives at the time of the call, and then under
  // the service. A sale of 1 is therefore canceled by a later -1 only while OnTurn() still gives
  // the same value.
  auto sales = trader.GetAttributeValue(KavonAttributes::RecordedBoughtServicesThisGame, {});
  sales[trader.match.playmat->OnTurn()][service] += sold;
  return ChangeAttribute(trader, KavonAttributes::RecordedBoughtServicesThisGame, std::move(sales));
}

}  // namespace

// ---- What the buyer can buy

int BuyEbblingServices::priceOf(EbblingService service) const { return trader.EbblingServicePrices().at(service); }

// Compares the price with what the buyer could pay, then applies the limits of the service. A
// wanderer pays with unexhausted items, another buyer with warriors from its supply, so a price of
// 3 with 2 warriors in the supply gives false. offer() asks twice: to disable buttons, and again
// before it acts on the pick.
bool BuyEbblingServices::canBuy(EbblingService service) const {
  const auto* wanderer = dynamic_cast<const WendrikPlayer*>(&buyer);
  const auto means = std::ssize(wanderer ? wanderer->GetAllUnexhaustedItems() : buyer.warriorArea->Children());
  if (priceOf(service) > means) return false;
  // A card depends on the trader's hand alone, so the buyer can take several in one offer. This
  // returns before the check of services already bought, because deliver() doesn't enter cards in
  // that list.
  if (service == EbblingService::HandCard) return !trader.hand->Children().empty();
  if (service == EbblingService::Mercenaries && wanderer) return false;
  // deliver() lists a service that isn't a card, so a listed one can't be bought a second time.
  return !std::ranges::count(BoughtEbblingServices(buyer), service);
}

// If this is false, execute() ends the offer without a prompt. In that case decline() doesn't run
// and leaves no undo node.
bool BuyEbblingServices::canBuyAny() const {
  return std::ranges::any_of(servicesOnOffer, [this](EbblingService service) { return canBuy(service); });
}

// A missing attribute reads as 0, which execute() takes for the start of a new offer.
int BuyEbblingServices::remaining() const {
  return buyer.GetAttributeValue(KavonAttributes::RemainingBuyableEbblingServices, 0);
}

ActionPtr BuyEbblingServices::setRemaining(int count) const {
  return ChangeAttribute(buyer, KavonAttributes::RemainingBuyableEbblingServices, count);
}

// ---- The offer

Steps<ActionPtr> BuyEbblingServices::execute() {
  co_yield FireEvent("PreBuyEbblingServices", match);
  // A count above 0 belongs to an offer that had already begun, for example after a refusal was
  // undone, and is kept. In a new offer, a buyer with two trade clearings gets 1 + 2 = 3
  // purchases.
  if (remaining() == 0) {
    co_yield setRemaining(1 + static_cast<int>(trader.TradeWithBuyerClearings(buyer.faction).size()));
  }
  if (canBuyAny()) co_yield FirstTimeHint(FirstTimeHints::BuyEbblingServices, buyer);

  // The offer also ends if the player undoes a step from before it, because this changes the turn location.
  while (remaining() > 0 && canBuyAny() && buyer.CurrentTurnLocation() == Checkpoints::ServicesOffer) {
    // One call of offer() handles one pick. If the buyer cancels the choice of a card or of items,
    // the count stays as it was, and the loop shows the offer again.
    co_yield Each(offer());
    // If no more services may be bought, `remaining()` is 0. The match isn't saved in this state, because a resumed
    // match would take the 0 for the start of a new offer.
    if (remaining() > 0 && buyer.CurrentTurnLocation() == Checkpoints::ServicesOffer) {
      buyer.SaveGame({.clearDisplayActions = true});
    }
  }
  // The loop can end with purchases left, for instance when the buyer can't afford anything more.
  // Without this reset, the next offer would go on with the leftover count.
  co_yield setRemaining(0);
}

Steps<ActionPtr> BuyEbblingServices::offer() {
  ArchetypeCustomChoice::Buttons buttons;
  for (EbblingService service : servicesOnOffer) {
    const auto button = Make<MutableAttributes>();
    button->SetAttribute(KavonAttributes::EbblingService, service);
    button->SetAttribute(KavonAttributes::Cost, priceOf(service));
    button->SetAttribute(KavonAttributes::Disabled, !canBuy(service));
    buttons.push_back(button);
  }
  MutableAttributes ofUndo;
  ofUndo.SetAttribute(KavonAttributes::AbilityIDs, std::vector{UndoAbility::AbilityID});
  // The undo button has to come after the services, because its index is compared with their
  // number below.
  match.playmat->undo->AddUndoToSelection(buttons, &buyer, ofUndo);

  const auto pick = Make<ArchetypeCustomChoice>(std::move(buttons), match);
  pick->Ask(buyer, Prompts::BuyServices);
  pick->kind = "BuyEbblingService";
  pick->forced = false;
  co_yield pick;

  // A pick that didn't succeed becomes -1. This matches no button and so counts as a refusal, like
  // the pick of a service that can't be bought.
  const int button = pick->succeeded ? pick->targets.front() : -1;
  // With three services, the indexes 0 to 2 are purchases and 3 is the undo. An undo can change
  // the count or the turn location, which is why execute() reads both again after each offer.
  if (button == std::ssize(servicesOnOffer)) {
    co_yield RunUndoAbility(*match.playmat->undo, *context);
  } else if (button >= 0 && canBuy(servicesOnOffer[button])) {
    co_yield Each(buy(servicesOnOffer[button]));
    // Replaces the purchase on display with an empty one, also when the buyer has canceled
    // halfway.
    co_yield match.SetServiceInfo(Make<ServiceInfo>());
  } else {
    co_yield Each(decline());
  }
}

// Records how many services could still be bought, so that a player who undoes the refusal returns to the same offer
// and not to a new one.
Steps<ActionPtr> BuyEbblingServices::decline() {
  co_yield KavonUndoActions::CreateReturnToPassedSelectionNode(buyer);
  UndoNode& undo = Create<UndoNode>(match, &buyer);
  co_yield undo.Add(GetLatestUndoNode(match));
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::BuyEbblingService);
  // This has to be noted before the count is reset. With 2 purchases left, the node keeps 2, while
  // the loop in execute() sees 0 and stops.
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingBuyableEbblingServices, remaining());
  co_yield setRemaining(0);
}

// ---- A purchase. The playmat's ServiceInfo shows all players how far it has come.

Steps<ActionPtr> BuyEbblingServices::buy(EbblingService service) {
  const auto purchase = Make<ServiceInfo>();
  purchase->serviceToBuy = service;
  purchase->playerBuyingService = buyer.accountID;
  co_yield match.SetServiceInfo(purchase);

  if (service == EbblingService::HandCard) {
    co_yield Each(chooseCard(purchase));
    // A canceled choice, here or of items below, ends the purchase before anything is paid or
    // recorded, so there is nothing to take back.
    if (!purchase->chosenHandCard) co_return;
  }
  const bool isWanderer = dynamic_cast<WendrikPlayer*>(&buyer) != nullptr;
  if (isWanderer) {
    co_yield Each(chooseItems(purchase));
    if (purchase->itemsToExhaust.empty()) co_return;
  }
  const Entity& supply = isWanderer ? *trader.warriorArea : *buyer.warriorArea;
  // The warriors are fixed by their IDs before they leave the supply, because an undo has to find
  // the same ones again among the payments.
  purchase->warriorsToSpend = IDsOf(FirstOf(supply.Children(), priceOf(service)));

  co_yield Each(pay(purchase));
  co_yield Each(deliver(purchase));
  // This has to run before the count goes down. With 3 purchases left, the undo node keeps 3 and
  // the offer goes on with 2.
  co_yield Each(record(purchase));
  co_yield setRemaining(remaining() - 1);
}

Steps<ActionPtr> BuyEbblingServices::chooseCard(Purchase purchase) {
  const auto pick = Make<SelectedFrom>(*trader.hand, match);
  pick->Ask(buyer, Prompts::BuyHandCard);
  pick->kind = "ChooseEbblingHandCard";
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{buyer.entityID, PhaseButtonTypes::Cancel}});
  co_yield pick;
  if (!pick->succeeded) co_return;
  purchase->chosenHandCard = pick->targets.front()->entityID;
  co_yield match.SetServiceInfo(purchase);
}

Steps<ActionPtr> BuyEbblingServices::chooseItems(Purchase purchase) {
  const int price = priceOf(purchase->serviceToBuy);
  const auto pick = Make<SelectedFrom>(dynamic_cast<WendrikPlayer&>(buyer).GetAllUnexhaustedItems(), match);
  pick->Ask(buyer, WendrikPrompts::ItemToExhaust);
  pick->kind = "PayForServiceExhaustChoice";
  // The buyer has to pick exactly as many items as the price. Otherwise itemsToExhaust stays
  // empty, which buy() takes for a cancellation.
  pick->min = pick->max = price;
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{buyer.entityID, PhaseButtonTypes::Cancel}});
  co_yield pick;
  if (std::ssize(pick->targets) == price) purchase->itemsToExhaust = IDsOf(pick->targets);
}

Steps<ActionPtr> BuyEbblingServices::pay(Purchase purchase) {
  co_yield MoveAll(purchase->GetWarriorsToSpend(match), *trader.payments);
  trader.extraReports["ServicePayments"] += static_cast<int>(purchase->warriorsToSpend.size());

  // For each item that the buyer has chosen, exhausts an item of the same type. It may be a different item, because
  // items in the satchel are exhausted before those on a track.
  Pieces exhausted;
  for (ItemTypes type : purchase->GetItemTypesToExhaust(match)) {
    const auto exhaust = Make<ExhaustItem>(type, match);
    co_yield exhaust;
    if (exhaust->item) exhausted.push_back(exhaust->item);
  }
  // Replaces the chosen items with those that were really exhausted, because an undo makes the
  // items in this list usable again.
  purchase->itemsToExhaust = IDsOf(exhausted);
  co_yield match.SetServiceInfo(purchase);
}

Steps<ActionPtr> BuyEbblingServices::deliver(Purchase purchase) {
  const EbblingService service = purchase->serviceToBuy;
  co_yield showService("ShowPurchasedService", service, buyer);
  // The chosen card decides between the two kinds of delivery, here and in the undo. A service
  // without a card goes on the buyer's list, where canBuy() finds it.
  if (Entity* card = purchase->GetChosenHandCard(match)) {
    co_yield Make<Move>(*card, *buyer.hand, match);
  } else {
    std::vector<EbblingService> bought = BoughtEbblingServices(buyer);
    bought.push_back(service);
    co_yield ChangeAttribute(buyer, KavonAttributes::BoughtEbblingServices, std::move(bought));
  }
  co_yield countSale(trader, service, 1);
  ++buyer.extraReports[EnumUtil::ToString(service)];
  co_yield FireEvent("PostBoughtEbblingService", match);
}

Steps<ActionPtr> BuyEbblingServices::record(Purchase purchase) {
  const auto [undo, add] = match.CreateNewUndoEntry(buyer);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::BuyEbblingService);
  co_yield undo.ChangeAttribute(KavonAttributes::EbblingServiceInformation, purchase);
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingBuyableEbblingServices, remaining());

  KavonGameLog line(purchaseLogs[static_cast<int>(purchase->serviceToBuy)]);
  line.WithFaction(buyer).WithAmt(priceOf(purchase->serviceToBuy));
  if (const Entity* card = purchase->GetChosenHandCard(match)) {
    line.WithName(*card).WithSuit(*card).WithCard(card->entityID);
  }
  co_yield AddGameLog(line, match, &undo);
  co_yield GeneralAchievementEvent(trader.accountID, {"services_sold"}, match);
}

// ---- Undoing a purchase

Steps<ActionPtr> UndoBuyEbblingServices(UndoNode* node) {
  EbblingCompanyPlayer& trader = TraderOf(*node);
  KavonMatch& match = trader.match;
  KavonPlayerEntity& buyer = *match.CurrentPlayer();
  // This comes before the early return below, because a refusal needs its count back as much as a
  // purchase does.
  co_yield ChangeAttribute(buyer, KavonAttributes::RemainingBuyableEbblingServices,
                           node->GetAttributeValue(KavonAttributes::RemainingBuyableEbblingServices, 0));
  const auto purchase = node->GetAttributeValue(KavonAttributes::EbblingServiceInformation);
  // decline() stores no purchase in its node, so undoing a refusal ends here.
  if (!purchase) co_return;
  const EbblingService service = purchase->serviceToBuy;

  // Undoes what the buyer's birdsong has done automatically after the purchase.
  co_yield Each(KavonUndoActions::UndoChildNodes(node));

  // The supply is looked up for each warrior, so warriors of the buyer and those that the trader
  // paid to itself both return to the right place.
  for (Entity* warrior : purchase->GetWarriorsToSpend(match)) co_yield Make<Move>(*warrior, SupplyOf(*warrior), match);
  for (Entity* item : purchase->GetItemsToExhaust(match)) co_yield Make<UnexhaustAndSortHUD>(*item);
  if (Entity* card = purchase->GetChosenHandCard(match)) {
    co_yield Make<Move>(*card, *trader.hand, match);
  } else {
    // canBuy() allows such a service only once, so taking it off the list removes just this
    // purchase.
    co_yield ChangeAttribute(buyer, KavonAttributes::BoughtEbblingServices,
                             Without(BoughtEbblingServices(buyer), std::array{service}));
  }
  co_yield showService("UndoPurchasedService", service, buyer);
  co_yield countSale(trader, service, -1);
}

}  // namespace game
