#pragma once

#include <vector>

#include "game/entities/kavon_player_entity.h"
#include "game/factions/fenlow/alliance_properties.h"

namespace game {

// The insurgents. Supporters pay for sympathy, which scores and from which revolts break out; a revolt founds a base,
// bases train officers, and each officer leads one operation in the evening.
//
// The tokens area is the sympathy track, the buildings area that of the three bases.
class FenlowAlliancePlayer : public KavonPlayerEntity, public IAlliancePlayerProperties {
 public:
  using KavonPlayerEntity::KavonPlayerEntity;

  static constexpr int RevoltCost = 2;
  static constexpr int MaxSupportersWithoutBase = 5;

  KavonPlayArea* supporters = FindChild<KavonPlayArea>(*this, EntityNames::Supporters);
  KavonPlayArea* officerPile = FindChild<KavonPlayArea>(*this, EntityNames::OfficerPile);
  // The cards that are set aside for a training in progress.
  KavonPlayArea* trainDiscard = FindChild<KavonPlayArea>(*this, EntityNames::TrainDiscard);

  // ---- Supporters

  bool HasRoomForSupporter() const;
  // Tells a person about the limit, when the stack has just reached it.
  ActionPtr HintAtFullSupporters();
  // The suits that a clearing is marked with: of the supporters that it would cost, or its own where they fall short.
  std::vector<Suits> SuitsToSpend(const Entity& clearing, int cost) const;

  // ---- Bases and sympathy

  int BasesOnMap() const;
  bool HasBaseForSuitAvailable(Suits suit) const;
  // What the next token scores, wherever it goes.
  int GetVPForSpreadingSympathy() const;

  // ---- What the player can choose from

  std::vector<KavonBoardNode*> GetAvailableNodesForRevolt() const;
  // Where sympathy could spread if it cost nothing, in the order of the clearings that it spreads from.
  std::vector<KavonBoardNode*> GetSympathyCandidates();
  // The cards of the hand that match a base on the map.
  std::vector<Entity*> GetCardsForTraining();
  std::vector<Entity*> GetWarriorsForOrganizing() const;

  // The faction's own abilities that can be used now. Those of the evening are followed by the undo ability.
  std::vector<AbilityDefinition*> GetDaylightActions(const Context& context);
  std::vector<AbilityDefinition*> GetEveningActions(const Context& context);
  // All that are ever offered in the phase, or those of them that a lesson has named.
  std::vector<EntityID> GetPossibleDaylightActions() const;
  std::vector<EntityID> GetPossibleEveningActions() const;

  // ---- As a seat

  void Initialize() override;
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;

  // Its own moves outrage nobody, so no destination is marked.
  OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> GetMoveTargetHighlights(
      const std::vector<KavonBoardNode*>& nodes, int bonusBoots) override;
  ReadOnlyAttributes GetMoveTargetHighlight(KavonBoardNode& node, int bonusBoots) override;
  HintTargetMap GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& nodes, int bonusBoots) override;

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  ActionPtr Outrage(KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume) override;
  Steps<ActionPtr> BaseDestroyed(Entity* base, UndoNode* parentUndoNode) override;

  int AdditionalDraws() override;
  std::vector<Entity*> GetCraftingLocations() override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  bool GoodBuildingForZone(KavonBoardNode& zone, Entity& building) override;

  // ---- As an alliance

  KavonPlayerEntity& self() override { return *this; }
  std::vector<Entity*> SupportersFor(Suits suit) const override;
  int CostOfSpreadingSympathy(const Entity& nodeToSpreadTo) override;
  int GetVPForSpreadingSympathy(const Entity&) override { return GetVPForSpreadingSympathy(); }
  Entity& OutrageCardDestination(Entity& forCard) override;
  ActionPtr OutrageNoCardAction() override;
};

// Enters the seat, its abilities, and what takes back its steps.
void RegisterFenlowAlliance();

}  // namespace game
