#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/views/entity_view.h"
#include "game/enums.h"

// These components choose the entity for the view on the same object, if that view is part of a scene or a template.

namespace client::match {

class KavonEntities;

class KavonViewDataProvider : public EntityViewDataProvider {
 public:
  EntityComponent* ProvideData(const EntityInitializationContext& context) final;

 protected:
  virtual EntityComponent* pick(const KavonEntities& entities) = 0;
};

// Provides the clearing or forest with this index, or the board if it is negative.
class BoardNodeDataProvider final : public KavonViewDataProvider {
 public:
  int nodeIndex = -1;
  RECORD(BoardNodeDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// Provides a pile of the playmat or the board, or the playmat itself if the name is empty.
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

// Provides the cult's track for gardens of one suit.
class GardensDataProvider final : public KavonViewDataProvider {
 public:
  Suits trackSuit = Suits::Invalid;
  RECORD(GardensDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// Provides the marker of the relationship between `faction` and the player at the device, one of whom is a wanderer. If
// there is no such marker, this object is deactivated.
class WendrikRelationshipDataProvider final : public KavonViewDataProvider {
 public:
  Factions faction = Factions::Invalid;
  RECORD(WendrikRelationshipDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

// Provides an ability of the player at the device.
class ActivePlayerAbilityDataProvider final : public KavonViewDataProvider {
 public:
  std::string abilityID;
  RECORD(ActivePlayerAbilityDataProvider);

 private:
  EntityComponent* pick(const KavonEntities& entities) override;
};

}  // namespace client::match
