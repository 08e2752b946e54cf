#pragma once

#include <compare>
#include <vector>

#include "game/factions/fenlow/alliance_properties.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {

// The automated kin of the insurgents. It has no supporters: sympathy is free, and the cards of outrage are discarded.
class AutomatedAlliancePlayer : public VornboticPlayer, public IAlliancePlayerProperties {
 public:
  using VornboticPlayer::VornboticPlayer;

  KavonPlayerEntity& self() override { return *this; }
  void Initialize() override;

  // ---- Sympathy and bases

  int CostOfSpreadingSympathy(const Entity&) override { return 0; }
  // Martial law costs it a point instead.
  int GetVPForSpreadingSympathy(const Entity& nodeToSpreadTo) override;
  std::vector<KavonBoardNode*> SympatheticClearings() const;
  // From how many of its warriors in a clearing on it organizes there.
  int GetWarriorThresholdForOrganize() const;
  // The greatest is where it revolts: most enemy pieces, then the lowest number.
  static std::weak_ordering RevoltClearingOrdering(const Entity* x, const Entity* y);

  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  bool GoodBuildingForZone(KavonBoardNode& zone, Entity& building) override;

  ActionPtr Outrage(KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume) override;
  Entity& OutrageCardDestination(Entity& forCard) override;
  ActionPtr OutrageNoCardAction() override;

  // ---- Battles and losses

  // It ambushes whenever it defends with a warrior; with lookouts, sympathy does as well.
  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  // The crackdown: with a base it loses all sympathy in clearings of that suit.
  Steps<ActionPtr> BaseDestroyed(Entity* base, UndoNode* parentUndoNode) override;

 private:
  bool lookoutsSeeBattle();
};

}  // namespace game
