#pragma once

#include <compare>
#include <vector>

#include "game/factions/fenlow/alliance_properties.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {

// The automated counterpart of the insurgents. It has no supporters to pay with, so it spreads sympathy for free, and
// it discards the cards that outrage brings it.
class AutomatedAlliancePlayer : public VornboticPlayer, public IAlliancePlayerProperties {
 public:
  using VornboticPlayer::VornboticPlayer;

  KavonPlayerEntity& self() override { return *this; }
  void Initialize() override;

  // ---- Sympathy and bases

  int CostOfSpreadingSympathy(const Entity&) override { return 0; }
  // Returns one point less than usual under martial law, when another faction has three or more warriors in the
  // clearing.
  int GetVPForSpreadingSympathy(const Entity& nodeToSpreadTo) override;
  std::vector<KavonBoardNode*> SympatheticClearings() const;
  // At bases with at least this many of its warriors, the faction gives them up to spread sympathy.
  int GetWarriorThresholdForOrganize() const;
  // Orders clearings by how much the faction prefers to revolt there. A clearing with more enemy pieces is greater. If
  // two clearings have equally many, the one with the lower priority number is greater.
  static std::weak_ordering RevoltClearingOrdering(const Entity* x, const Entity* y);

  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  bool GoodBuildingForZone(KavonBoardNode& zone, Entity& building) override;

  ActionPtr Outrage(KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume) override;
  Entity& OutrageCardDestination(Entity& forCard) override;
  ActionPtr OutrageNoCardAction() override;

  // ---- Battles and losses

  // Returns one extra hit, which stands for an ambush, if the faction defends with a warrior. With the trait Lookouts,
  // it is enough if there is sympathy in the clearing.
  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  // Called when a base is destroyed. Carries out the crackdown: the faction also loses all sympathy in clearings of the
  // same suit as the base.
  Steps<ActionPtr> BaseDestroyed(Entity* base, UndoNode* parentUndoNode) override;

 private:
  bool lookoutsSeeBattle();
};

}  // namespace game
