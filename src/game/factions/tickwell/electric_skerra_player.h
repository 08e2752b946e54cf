#pragma once

#include <vector>

#include "game/factions/skerra/skerra_properties.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {

// The automated counterpart of the decree faction. It has no leader, and its decree has a column for each suit.
class ElectricSkerraPlayer : public VornboticPlayer, public ISkerraPlayerProperties {
 public:
  ElectricSkerraPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName)
      : VornboticPlayer(match, std::move(settings), std::move(entityName)) {}
  ElectricSkerraPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonPlayArea* roosts = FindChild<KavonPlayArea>(*this, EntityNames::Roosts);
  KavonPlayArea* foxDecree = FindChild<KavonPlayArea>(*this, EntityNames::FoxDecree);
  KavonPlayArea* mouseDecree = FindChild<KavonPlayArea>(*this, EntityNames::MouseDecree);
  KavonPlayArea* rabbitDecree = FindChild<KavonPlayArea>(*this, EntityNames::RabbitDecree);
  KavonPlayArea* birdDecree = FindChild<KavonPlayArea>(*this, EntityNames::BirdDecree);
  // The two vizier cards. They are children of this entity until the set-up puts them in the decree. At the easy level,
  // the second one stays here.
  Entity* vizierOne = nullptr;
  Entity* vizierTwo = nullptr;

  KavonPlayerEntity& self() override { return *this; }
  KavonPlayArea& Roosts() override { return *roosts; }
  std::vector<Entity*> DecreeCards() override;
  // The column for the cards of a suit.
  KavonPlayArea& DecreeFor(Suits suit) const;

  void Initialize() override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  // The faction attacks once for each column of its decree that has cards. If one column has more cards than any other,
  // the attack for this column deals an extra hit. The faction's script sets the attribute ElectricSkerraExtraHit
  // during that attack. This function returns the extra hit if the attribute is set.
  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
};

}  // namespace game
