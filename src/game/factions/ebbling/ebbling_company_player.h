#pragma once

#include <array>
#include <memory>
#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// The trading faction. It sells services to the other players, who pay with warriors, and pays for its own actions with
// these: its funds. The river is its road, and the trade posts that have left its supply are its crafting pieces.
class EbblingCompanyPlayer : public KavonPlayerEntity {
 public:
  using KavonPlayerEntity::KavonPlayerEntity;

  using BySuit = OrderedMap<Suits, int>;

  static constexpr std::array EbblingServices = {EbblingService::HandCard, EbblingService::Riverboats,
                                                 EbblingService::Mercenaries};
  static constexpr std::array TradingPostSuits = {Suits::Fox, Suits::Rabbit, Suits::Mouse};
  static constexpr int TradePostsPerSuit = 3;
  static constexpr int VPForTradePost = 2;

  // The three boxes hold warriors of any faction.
  KavonPlayArea* payments = FindChild<KavonPlayArea>(*this, EntityNames::Payments);    // funds of the next turn
  KavonPlayArea* funds = FindChild<KavonPlayArea>(*this, EntityNames::Funds);          // to be used now
  KavonPlayArea* committed = FindChild<KavonPlayArea>(*this, EntityNames::Committed);  // used, and back next turn

  void Initialize() override;

  // ---- The turn

  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;
  // All that daylight may ever offer, or what a lesson allows of it.
  std::vector<EntityID> GetPossibleDaylightAbilities() const;
  // Those of the faction that can be paid for now.
  std::vector<AbilityDefinition*> GetChoiceAbilities(const Context& context) const;

  // ---- Services

  // Not in two scenarios, in which it takes its funds in battle.
  bool SellsServices() const;
  Steps<ActionPtr> OfferServices(KavonPlayerEntity* buyer) override;
  OrderedMap<EbblingService, int> EbblingServicePrices() const;
  // Where a trade post stands with a piece of the buyer, who may buy one more service for each.
  std::vector<KavonBoardNode*> TradeWithBuyerClearings(Factions buyerFaction) const;

  // ---- Funds

  int FundCount() const { return static_cast<int>(funds->Children().size()); }
  bool HasSpareFunds() const { return FundCount() > 0; }
  // The funds that have paid for the ability in progress. They are noted down until it ends, so that it isn't paid
  // again in a resumed match, and can be taken back.
  std::vector<EntityID> PendingPaidFunds() const;
  ActionPtr MarkFundsPending(std::vector<EntityID> chosenFundIDs);
  ActionPtr ClearFundsPaid() { return MarkFundsPending({}); }
  std::vector<Entity*> UnknownOwnerEntities() override;

  // ---- Crafting: a fund and a crafting piece for each suit of the cost

  // The crafting pieces that are left this turn, for each suit of clearings.
  BySuit GetUnexhaustedCraftSuits() const;
  BySuit ExhaustedCraftingSuits() const;
  // In a fishing scenario, each fish is a crafting piece.
  BySuit CollectedFish() const;
  ActionPtr SetCollectedFish(BySuit newFish);
  bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0) override;

  // ---- The river, which it needs no rule to travel

  // Where it may place a warrior.
  std::vector<KavonBoardNode*> RiverClearings() const;
  std::vector<KavonBoardNode*> GetConnectedNeighborsFrom(KavonBoardNode& sourceClearing) override;
  bool RequireRuleToMove(KavonBoardNode& origin, KavonBoardNode& destination) override;

  // ---- Battles and losses

  // A battle commits a fund: without one there is nobody to attack.
  std::vector<Entity*> GetTargetsToBattle(const std::vector<Entity*>& extraNodes = {}) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  // A lost trade post is out of the game, and costs half the funds.
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  Steps<ActionPtr> SettleLosses() override;
  // In two scenarios the warriors that it removes become its money.
  Entity* GetCaptureDestination(const KavonPlayerEntity& owner) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }
};

// The trading player of the match that an entity belongs to, which must have one.
EbblingCompanyPlayer& TraderOf(const Entity& entity);

// Enters the seat, its abilities, and what takes back its steps.
void RegisterEbblingCompany();

}  // namespace game
