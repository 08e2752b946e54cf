/*
 * Sets up the trading player and answers the engine's questions about it: what each phase runs,
 * what it can buy or craft with its funds, where it can move, and where removed pieces go. The
 * funds are warriors in three boxes, while prices, exhausted suits and pending payments are kept
 * in attributes. MarkFundsPending() and SetCollectedFish() return the action that makes the
 * change, which the caller then has to yield. Initialize() must create the boxes before the fund
 * and crafting checks can read them.
 */
#include "game/factions/ebbling/ebbling_company_player.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/cost_action.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/factions/ebbling/ebbling_crafting.h"
#include "game/factions/ebbling/ebbling_setup.h"
#include "game/factions/ebbling/ebbling_turn.h"
#include "game/factions/ebbling/funds.h"
#include "game/factions/ebbling/one_fund_abilities.h"
#include "game/factions/ebbling/prices.h"
#include "game/factions/ebbling/services.h"
#include "game/factions/ebbling/trade_posts.h"
#include "game/factions/equipment.h"
#include "game/factions/take_hits.h"
#include "game/match/kavon_match.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

constexpr int warriorsInSupply = 12;
constexpr int startingPayments = 3;
constexpr int defaultPrice = 1;

// HandCard, Riverboats and Mercenaries each start at 1. EbblingServicePrices() also falls back to
// this map while no prices are recorded, so its callers find an entry for each service.
OrderedMap<EbblingService, int> defaultPrices() {
  OrderedMap<EbblingService, int> prices;
  for (EbblingService service : EbblingCompanyPlayer::EbblingServices) prices[service] = defaultPrice;
  return prices;
}

}  // namespace

// Craft and export have no entry among the undo functions, because their ability classes bring
// their own Undo().
void RegisterEbblingCompany() {
  Seats::Add<EbblingCompanyPlayer>("EbblingCompanyPlayer", {Factions::EbblingCompany});
  RegisterAbility<EbblingMoveAbility>(abilities::EbblingMoveAbility);
  RegisterAbility<EbblingBattleAbility>(abilities::EbblingBattleAbility);
  RegisterAbility<EbblingDrawAbility>(abilities::EbblingDrawAbility);
  RegisterAbility<EbblingRecruitAbility>(abilities::EbblingRecruitAbility);
  RegisterAbility<EbblingEstablishTradePostAbility>(abilities::EbblingEstablishTradePostAbility);
  RegisterAbility<EbblingCraftAbility>(abilities::EbblingCraftAbility);
  RegisterAbility<EbblingExportAbility>(abilities::EbblingExportAbility);
  KavonUndoActions::Add(ActionUndoIDs::EbblingSetupWarriors, UndoEbblingSetupWarriors);
  KavonUndoActions::Add(ActionUndoIDs::EbblingSetPrices, UndoSetEbblingPrices);
  KavonUndoActions::Add(ActionUndoIDs::EbblingGatherFunds, UndoEbblingGatherFunds);
  KavonUndoActions::Add(ActionUndoIDs::BuyEbblingService, UndoBuyEbblingServices);
}

// The cast is to a reference, so it throws if the entity belongs to another kind of match. The
// player pointer is used without a check, so callers need a match with this faction in it.
EbblingCompanyPlayer& TraderOf(const Entity& entity) {
  return *dynamic_cast<KavonMatch&>(entity.match).GetPlayerOfType<EbblingCompanyPlayer>();
}

// The member initializers in the header only look for existing boxes. Here the boxes are created,
// so the three pointers are set again before anything is put into them.
void EbblingCompanyPlayer::Initialize() {
  SetAttribute(KavonAttributes::EbblingServicePrices, defaultPrices());
  payments = CreateArea(*this, EntityNames::Payments);
  funds = CreateArea(*this, EntityNames::Funds);
  committed = CreateArea(*this, EntityNames::Committed);
  CreateWarriors(*this, warriorsInSupply, *warriorArea);
  for (Suits suit : TradingPostSuits) {
    for (int made = 0; made < TradePostsPerSuit; ++made) {
      KavonEntity& post = CreateToken(*this, TokenTypes::TradePost, EntityNames::TradePost, *tokensArea);
      // The suit must be set on each post, because GetUnexhaustedCraftSuits() counts the posts in
      // the supply by suit. The loops make three posts for each of three suits, so nine in all.
      post.SetAttribute(KavonAttributes::Suit, suit);
    }
  }
  // These three come on top of the 12 in the supply, so the player starts with 15 warriors. They
  // lie in the payments box, so FundCount() is still 0 at this point.
  CreateWarriors(*this, startingPayments, *payments);
  CreateFactionAbilities(*this);
  // This has to come after CreateFactionAbilities(), because the list holds the IDs of the
  // abilities made there.
  SetAttribute(KavonAttributes::PossibleAvailableSelections, GetPossibleDaylightAbilities());
}

// ---- The turn

std::shared_ptr<PlayerSetupAction> EbblingCompanyPlayer::GetSetupActions() { return Make<EbblingCompanySetup>(*this); }
ActionPtr EbblingCompanyPlayer::GetBirdsongActions() { return Make<EbblingCompanyBirdsongAction>(*this); }
ActionPtr EbblingCompanyPlayer::GetDaylightActions() { return Make<EbblingCompanyDaylightAction>(*this); }
ActionPtr EbblingCompanyPlayer::GetEveningActions() { return Make<EbblingCompanyEveningAction>(*this); }

bool EbblingCompanyPlayer::AtEndOfTurn() { return CurrentTurnLocation() == EbblingCheckpoints::TurnDone; }

std::vector<EntityID> EbblingCompanyPlayer::GetPossibleDaylightAbilities() const { return PossibleSelections(*this); }

std::vector<AbilityDefinition*> EbblingCompanyPlayer::GetChoiceAbilities(const Context& context) const {
  std::vector<AbilityDefinition*> choices;
  // Children that aren't ability definitions are skipped. The cost is built anew for the given
  // context, so the result changes with the funds and the hand. Craft and export, for example,
  // drop out when no card in the hand passes CanCardBeCrafted().
  for (Entity* child : abilities->Children()) {
    auto* ability = dynamic_cast<AbilityDefinition*>(child);
    if (ability && ability->Cost(context)->CanBePaid(context)) choices.push_back(ability);
  }
  return choices;
}

// ---- Services

bool EbblingCompanyPlayer::SellsServices() const { return match.matchInitData->scenarioRules.traderSellsServices; }

// In the scenarios without services this yields nothing, so the caller needs no check of its own.
Steps<ActionPtr> EbblingCompanyPlayer::OfferServices(KavonPlayerEntity* buyer) {
  if (SellsServices()) co_yield Make<BuyEbblingServices>(*buyer, *this);
}

OrderedMap<EbblingService, int> EbblingCompanyPlayer::EbblingServicePrices() const {
  return GetAttributeValue(KavonAttributes::EbblingServicePrices, defaultPrices());
}

std::vector<KavonBoardNode*> EbblingCompanyPlayer::TradeWithBuyerClearings(Factions buyerFaction) const {
  const auto isBuyer = [&](const Entity* piece) { return Faction(*piece) == buyerFaction; };
  std::vector<KavonBoardNode*> clearings;
  // Each clearing is tested once, so it is listed once even if the buyer has several pieces there.
  // A buyer with three pieces in one clearing with a trade post and one piece in another gets two
  // clearings, not four.
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(clearings), [&](const KavonBoardNode* node) {
    return TradePostIn(*node) && std::ranges::any_of(node->Children(), isBuyer);
  });
  return clearings;
}

// ---- Funds

std::vector<EntityID> EbblingCompanyPlayer::PendingPaidFunds() const {
  return GetAttributeValue(KavonAttributes::FundsPaidForCurrentAction, {});
}

// The new list replaces the recorded one and isn't added to it, so a caller has to pass all the
// funds of the action. An empty list means that no payment is pending.
ActionPtr EbblingCompanyPlayer::MarkFundsPending(std::vector<EntityID> chosenFundIDs) {
  return ChangeAttribute(*this, KavonAttributes::FundsPaidForCurrentAction, std::move(chosenFundIDs));
}

std::vector<Entity*> EbblingCompanyPlayer::UnknownOwnerEntities() {
  std::vector<Entity*> warriors;
  for (const Entity* box : {funds, committed, payments}) {
    std::ranges::copy(box->Children(), std::back_inserter(warriors));
  }
  return warriors;
}

// ---- Crafting

EbblingCompanyPlayer::BySuit EbblingCompanyPlayer::GetUnexhaustedCraftSuits() const {
  BySuit fish = CollectedFish();
  BySuit exhausted = ExhaustedCraftingSuits();
  BySuit left;
  // All three suits get an entry, even with a count of 0, so that loops over the result check each
  // suit of a cost.
  for (Suits suit : {Suits::Mouse, Suits::Rabbit, Suits::Fox}) {
    const auto inSupply = std::ranges::count(tokensArea->Children(), suit, [](Entity* post) { return Suit(*post); });
    // A post counts as a crafting piece once it isn't in the supply, wherever it is now. With one
    // of the three rabbit posts in the supply, no rabbit fish and one rabbit piece exhausted, this
    // gives 3 - 1 + 0 - 1 = 1.
    left[suit] = TradePostsPerSuit - static_cast<int>(inSupply) + fish[suit] - exhausted[suit];
  }
  return left;
}

EbblingCompanyPlayer::BySuit EbblingCompanyPlayer::ExhaustedCraftingSuits() const {
  return GetAttributeValue(KavonAttributes::ExhaustedCraftingSuits, {});
}

EbblingCompanyPlayer::BySuit EbblingCompanyPlayer::CollectedFish() const {
  return GetAttributeValue(KavonAttributes::CollectedFish, {});
}

ActionPtr EbblingCompanyPlayer::SetCollectedFish(BySuit newFish) {
  return ChangeAttribute(*this, KavonAttributes::CollectedFish, std::move(newFish));
}

// The location and the piece difference are ignored, because this faction's crafting pieces are
// counted by suit and not by clearing.
bool EbblingCompanyPlayer::CanCardBeCrafted(const Entity& card, const Entity* /*inLocation*/,
                                            int /*withCraftingPieceDiff*/) {
  const std::vector<Suits> cost = CraftCost(card);
  // A card without a cost can't be crafted. Each suit in the cost takes one fund, birds included,
  // so a cost of fox and bird needs two funds.
  if (cost.empty() || funds->Children().size() < cost.size()) return false;
  // Each suit in the cost needs a crafting piece of that suit. A bird in the cost can be paid with any piece that is
  // left over.
  std::ptrdiff_t spare = 0;
  for (const auto& [suit, pieces] : GetUnexhaustedCraftSuits()) {
    // A count below 0 is treated as 0, or it would reject a card that doesn't need that suit at
    // all. The result is signed so that a shortage shows up as a negative number. With one fox
    // piece, one mouse piece and a cost of fox and bird, fox leaves 0 and mouse leaves 1, so one
    // piece is spare and pays for the bird.
    const std::ptrdiff_t left = std::max(pieces, 0) - std::ranges::count(cost, suit);
    if (left < 0) return false;
    spare += left;
  }
  return spare >= std::ranges::count(cost, Suits::Bird) && CraftableItemsExistForCard(card) &&
         !IsDuplicateOfCraftedPersistentCard(card);
}

// ---- The river

std::vector<KavonBoardNode*> EbblingCompanyPlayer::RiverClearings() const {
  // The usual placement rules are applied first, and then clearings off the river are dropped. The
  // setup stops placing warriors when this list is empty.
  std::vector<KavonBoardNode*> clearings = match.playmat->board->NodesCanPlacePiece(*this);
  std::erase_if(clearings, [](const KavonBoardNode* node) { return !node->HasRiver(); });
  return clearings;
}

std::vector<KavonBoardNode*> EbblingCompanyPlayer::GetConnectedNeighborsFrom(KavonBoardNode& sourceClearing) {
  std::vector<KavonBoardNode*> connected = sourceClearing.Neighbors();
  for (KavonBoardNode* node : sourceClearing.RiverNeighbors()) {
    // A clearing can be a neighbor both by path and by river, and must be listed only once. Path
    // neighbors B and C with river neighbors C and D give B, C and D.
    if (!std::ranges::count(connected, node)) connected.push_back(node);
  }
  return connected;
}

bool EbblingCompanyPlayer::RequireRuleToMove(KavonBoardNode& origin, KavonBoardNode& destination) {
  // Rule is waived only if each clearing lists the other as a river neighbor. It is then waived
  // even if a path also joins the two.
  return !std::ranges::count(origin.RiverNeighbors(), &destination) ||
         !std::ranges::count(destination.RiverNeighbors(), &origin);
}

// ---- Battles and losses

std::vector<Entity*> EbblingCompanyPlayer::GetTargetsToBattle(const std::vector<Entity*>& extraNodes) {
  return HasSpareFunds() ? KavonPlayerEntity::GetTargetsToBattle(extraNodes) : std::vector<Entity*>();
}

Steps<ActionPtr> EbblingCompanyPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return TakeHits(this, damageAmt, source, nodeWhereBattleWas, Casualties::InOrder);
}

Entity& EbblingCompanyPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  if (PieceType(piece) == PieceTypes::Warrior) return GetWarriorRemoveDestination(causePlayer);
  // The box is not the token supply, so a removed post can't be placed again. It also keeps
  // counting as a crafting piece, because GetUnexhaustedCraftSuits() only subtracts the posts in
  // the supply.
  if (PieceType(piece) == PieceTypes::Token) return *match.playmat->box;
  return *this;
}

Steps<ActionPtr> EbblingCompanyPlayer::SettleLosses() {
  // Lost posts are settled one after another, with a save after each, so the choice of funds for a
  // second post starts from what the first one left.
  for (Entity* post : AsEntities(GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {}), match)) {
    co_yield Each(EbblingTradePostDestroyed(this, post));
    match.CurrentPlayer()->SaveGame({.force = true});  // or a resumed match would ask again which funds to lose
  }
}

Entity* EbblingCompanyPlayer::GetCaptureDestination(const KavonPlayerEntity& owner) {
  // The faction's own warriors get nullptr in every scenario, so they never end up among its funds
  // by this way.
  return &owner != this && !SellsServices() ? committed : nullptr;
}

}  // namespace game
