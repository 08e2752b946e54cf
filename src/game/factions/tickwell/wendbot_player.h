#pragma once

#include <vector>

#include "game/factions/tickwell/vornbotic_player.h"
#include "game/factions/wendrik/wendrik_properties.h"

namespace game {

// The automated counterpart of the wanderer. It treats all items alike. The more undamaged items it has, the more of
// them lie on its battle track, which makes it stronger.
class WendbotPlayer : public VornboticPlayer, public IWendrikPlayerProperties {
 public:
  WendbotPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName);
  WendbotPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonItemArea* battleTrack = FindChild<KavonItemArea>(*this, EntityNames::BattleTrack);
  KavonPlayArea* activeQuestArea = FindChild<KavonPlayArea>(*this, EntityNames::ActiveQuestArea);

  // Also gives the player a character: the one from the settings, or the first one if they name none.
  void Initialize() override;

  // ---- Items

  // Returns the items in the satchel, then those on the battle track.
  std::vector<Entity*> AllItems() const override;
  // Returns the items in the satchel that are neither exhausted nor damaged.
  std::vector<Entity*> ExhaustableItems() const;
  KavonItemArea& GetItemHome(const Entity& item) const override;
  ActionPtr GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) override;
  // Moves items between the satchel and the battle track until the track holds as many as the number of undamaged items
  // allows. Must be called after anything that changes this number.
  Steps<ActionPtr> CheckForBattleTrackAddition();
  std::vector<Entity*> UnknownOwnerEntities() override { return AllItems(); }

  // ---- Battle

  int BattleWarriorCount(const Entity& nodeToBattleIn, Factions againstFaction) override;
  bool HasMercenaries(Factions) override { return false; }
  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  // Damages exhausted items in the satchel first, and items on the battle track last.
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Steps<ActionPtr> DamageThreeItems(KavonPlayerEntity* source, bool isRevolt) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }

 private:
  void takeCharacter();
};

}  // namespace game
