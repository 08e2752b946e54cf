#pragma once

#include <vector>

#include "game/factions/skerra/skerra_properties.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {

// The automated kin of the faction of the decree. It has no leader, and its decree has a column for each suit.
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
  // They wait beneath the seat until it is set up.
  Entity* vizierOne = nullptr;
  Entity* vizierTwo = nullptr;

  KavonPlayerEntity& self() override { return *this; }
  KavonPlayArea& Roosts() override { return *roosts; }
  std::vector<Entity*> DecreeCards() override;
  // The column for the cards of a suit.
  KavonPlayArea& DecreeFor(Suits suit) const;

  void Initialize() override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes type) override;
  // One when it attacks for a column that its script has marked.
  ExtraHits GetExtraHits(bool isAttacker, int warriorsInCombat) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
};

}  // namespace game
