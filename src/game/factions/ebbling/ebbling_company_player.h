#pragma once

#include <array>
#include <memory>
#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// The trading faction. It sells services to the other players, who pay with warriors. These warriors are its funds,
// with which it pays for its own actions. It can also move along the river, and its crafting pieces are the trade posts
// that have left its supply.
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
  KavonPlayArea* payments = FindChild<KavonPlayArea>(*this, EntityNames::Payments);    // become funds next turn
  KavonPlayArea* funds = FindChild<KavonPlayArea>(*this, EntityNames::Funds);          // can be used now
  KavonPlayArea* committed = FindChild<KavonPlayArea>(*this, EntityNames::Committed);  // used; funds again next turn

  void Initialize() override;

  // ---- The turn

  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;
  // Returns the faction's own abilities, usable or not, and the undo ability. If a lesson only allows some abilities,
  // returns only these.
  std::vector<EntityID> GetPossibleDaylightAbilities() const;
  // Returns the faction's own abilities that the player can pay for now.
  std::vector<AbilityDefinition*> GetChoiceAbilities(const Context& context) const;

  // ---- Services

  // Returns false in two scenarios, in which the faction gets its funds from the enemy warriors that it removes.
  bool SellsServices() const;
  Steps<ActionPtr> OfferServices(KavonPlayerEntity* buyer) override;
  OrderedMap<EbblingService, int> EbblingServicePrices() const;
  // Returns the clearings that have both a trade post and a piece of the buyer. For each of them, the buyer may buy one
  // more service.
  std::vector<KavonBoardNode*> TradeWithBuyerClearings(Factions buyerFaction) const;

  // ---- Funds

  int FundCount() const { return static_cast<int>(funds->Children().size()); }
  bool HasSpareFunds() const { return FundCount() > 0; }
  // Returns the funds that have paid for the move, battle, craft or export in progress. They are recorded until it
  // ends, so that a resumed match doesn't charge them again, and so that they can be refunded.
  std::vector<EntityID> PendingPaidFunds() const;
  ActionPtr MarkFundsPending(std::vector<EntityID> chosenFundIDs);
  ActionPtr ClearFundsPaid() { return MarkFundsPending({}); }
  std::vector<Entity*> UnknownOwnerEntities() override;

  // ---- Crafting, which takes a fund and a crafting piece for each suit of the cost

  // Returns how many crafting pieces of each clearing suit, usually trade posts, can still be used this turn.
  BySuit GetUnexhaustedCraftSuits() const;
  BySuit ExhaustedCraftingSuits() const;
  // Returns how many fish of each suit the player has caught this turn. In the fishing scenario, each fish is a
  // crafting piece.
  BySuit CollectedFish() const;
  ActionPtr SetCollectedFish(BySuit newFish);
  bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0) override;

  // ---- The river, along which the faction moves without ruling a clearing

  // Returns the clearings on the river in which the faction may place a warrior.
  std::vector<KavonBoardNode*> RiverClearings() const;
  std::vector<KavonBoardNode*> GetConnectedNeighborsFrom(KavonBoardNode& sourceClearing) override;
  bool RequireRuleToMove(KavonBoardNode& origin, KavonBoardNode& destination) override;

  // ---- Battles and losses

  // Returns an empty list if the player has no funds, because a battle costs a fund.
  std::vector<Entity*> GetTargetsToBattle(const std::vector<Entity*>& extraNodes = {}) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  // A trade post that is removed leaves the game for good. SettleLosses() then also takes half of the player's funds.
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  Steps<ActionPtr> SettleLosses() override;
  // Returns where this faction puts the enemy warriors that it removes. In the two scenarios without services, they go
  // to `committed`, and become funds in the next turn. Otherwise, this returns nullptr, and their owner decides where
  // they go, usually to its supply.
  Entity* GetCaptureDestination(const KavonPlayerEntity& owner) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }
};

// Returns the trading player of the match that `entity` belongs to. The match must have one.
EbblingCompanyPlayer& TraderOf(const Entity& entity);

// Registers the faction's player class, its abilities, and the functions that undo its steps.
void RegisterEbblingCompany();

}  // namespace game
