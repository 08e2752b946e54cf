#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/views/entity_view.h"
#include "game/enums.h"

// Beside a view that stands in a scene or a template, these say which entity it shows.

namespace client::match {

class KavonEntities;

class KavonViewDataProvider : public EntityViewDataProvider {
 public:
  EntityComponent* ProvideData(const EntityInitializationContext& context) final;

 protected:
  virtual EntityComponent* pick(const KavonEntities& entities) = 0;
};

// A clearing or forest by its index; without one, the board.
class BoardNodeDataProvider final : public KavonViewDataProvider {
 public:
  int nodeIndex = -1;
  RECORD(BoardNodeDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// A pile of the playmat or the board; without a name, the playmat.
class PlaymatPileDataProvider final : public KavonViewDataProvider {
 public:
  std::string pileName;
  RECORD(PlaymatPileDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

class FactionPileDataProvider final : public KavonViewDataProvider {
 public:
  Factions playerFaction = Factions::Invalid;
  std::string pileName;
  RECORD(FactionPileDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// The cult's track of gardens of one suit.
class GardensDataProvider final : public KavonViewDataProvider {
 public:
  Suits trackSuit = Suits::Invalid;
  RECORD(GardensDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// The marker of the relationship between `faction` and the player who holds the device, one of whom is a wanderer.
// Where there is no such marker, its object is switched off.
class WendrikRelationshipDataProvider final : public KavonViewDataProvider {
 public:
  Factions faction = Factions::Invalid;
  RECORD(WendrikRelationshipDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// The local player's instance of an ability.
class ActivePlayerAbilityDataProvider final : public KavonViewDataProvider {
 public:
  std::string abilityID;
  RECORD(ActivePlayerAbilityDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

}  // namespace client::match
