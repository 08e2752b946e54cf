#pragma once

#include <vector>

#include "game/entities/kavon_player_entity.h"
#include "game/factions/fenlow/alliance_properties.h"

namespace game {

// The insurgents. They spend supporters on sympathy tokens, which score points, and on revolts in clearings with
// sympathy. A revolt founds a base, bases train officers, and each officer leads one operation in the evening.
//
// `tokensArea` is the track with the sympathy tokens, and `buildingsArea` the track with the three bases.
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
  // Shows the player a hint about the limit of supporters, if it has just been reached.
  ActionPtr HintAtFullSupporters();
  // Returns the suits of the supporters that would be spent on the clearing, to show them on the board. If there are
  // too few supporters, returns the clearing's own suit `cost` times.
  std::vector<Suits> SuitsToSpend(const Entity& clearing, int cost) const;

  // ---- Bases and sympathy

  int BasesOnMap() const;
  bool HasBaseForSuitAvailable(Suits suit) const;
  // Returns how many points the next sympathy token scores, which is the same in every clearing.
  int GetVPForSpreadingSympathy() const;

  // ---- What the player can choose from

  std::vector<KavonBoardNode*> GetAvailableNodesForRevolt() const;
  // Returns the clearings where the next sympathy token could be placed, whether or not the player can pay for it.
  std::vector<KavonBoardNode*> GetSympathyCandidates();
  // Returns the cards in the hand that match a base on the board.
  std::vector<Entity*> GetCardsForTraining();
  std::vector<Entity*> GetWarriorsForOrganizing() const;

  // Return the faction's own abilities that can be used now. GetEveningActions() adds the undo ability at the end, if
  // there is a step to undo.
  std::vector<AbilityDefinition*> GetDaylightActions(const Context& context);
  std::vector<AbilityDefinition*> GetEveningActions(const Context& context);
  // Return the faction's own abilities for the phase, usable or not, and the undo ability. If a lesson only allows some
  // abilities, return only these.
  std::vector<EntityID> GetPossibleDaylightActions() const;
  std::vector<EntityID> GetPossibleEveningActions() const;

  // ---- As a seat

  void Initialize() override;
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;

  // Return no hints about outrage, because the insurgents' own moves never cause it.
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

// Registers FenlowAlliancePlayer, the abilities of the faction, and the functions that undo its steps.
void RegisterFenlowAlliance();

}  // namespace game
