#pragma once

#include <vector>

#include "game/factions/tickwell/vornbotic_player.h"
#include "game/factions/wendrik/wendrik_properties.h"

namespace game {

// The automated kin of the wanderer. To it all items are alike: the more it has undamaged, the more of them lie on its
// battle track, which makes it stronger.
class WendbotPlayer : public VornboticPlayer, public IWendrikPlayerProperties {
 public:
  WendbotPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName);
  WendbotPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonItemArea* battleTrack = FindChild<KavonItemArea>(*this, EntityNames::BattleTrack);
  KavonPlayArea* activeQuestArea = FindChild<KavonPlayArea>(*this, EntityNames::ActiveQuestArea);

  // It has its character from the start: that of its settings, else the first.
  void Initialize() override;

  // ---- Items

  // Those of the satchel first.
  std::vector<Entity*> AllItems() const override;
  // The fresh ones of the satchel.
  std::vector<Entity*> ExhaustableItems() const;
  KavonItemArea& GetItemHome(const Entity& item) const override;
  ActionPtr GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) override;
  // Brings the battle track to as many items as the undamaged ones allow. It follows whatever changes their number.
  Steps<ActionPtr> CheckForBattleTrackAddition();
  std::vector<Entity*> UnknownOwnerEntities() override { return AllItems(); }

  // ---- Battle

  int BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction) override;
  bool HasMercenaries(Factions) override { return false; }
  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  // Exhausted items are damaged first, and those of the battle track last.
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Steps<ActionPtr> DamageThreeItems(KavonPlayerEntity* source, bool isRevolt) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }

 private:
  void takeCharacter();
};

}  // namespace game
