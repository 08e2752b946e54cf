#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/match/data/piece_data.h"

// Data components for players.

namespace client::ui {
class Entities;
}

namespace client::match {

struct PlayerActionData : OptionalData<int> {
  using AttributeData::AttributeData;
  std::optional<int> RemainingActions() const { return value(); }
};

// The names of the parts of the screen that a lesson hides from this player.
struct HiddenUIElementsData : SharedData<std::vector<std::string>> {
  using AttributeData::AttributeData;
  const std::vector<std::string>& HiddenElements() const { return OrEmpty(value()); }
};

// Only the Ebbling Company has this component.
struct ServicePricesData : SharedData<OrderedMap<EbblingService, int>> {
  using AttributeData::AttributeData;
  const OrderedMap<EbblingService, int>& CurrentPrices() const { return OrEmpty(value()); }
};

class PlayerVictoryPointData : public Following<> {
 public:
  explicit PlayerVictoryPointData(const EntityComponent& player);

  std::optional<int> VictoryPoints() const { return points.Value(); }
  std::optional<Suits> DominanceSuit() const { return dominance.Value(); }
  std::optional<Factions> Coalition() const { return coalition.Value(); }

 private:
  const Attribute<std::optional<int>>& points;
  const Attribute<std::optional<Suits>>& dominance;
  const Attribute<std::optional<Factions>>& coalition;
};

// The abilities that always have a button, even while the player can't use them.
class PossibleAbilitiesData : public SharedData<std::vector<EntityID>> {
 public:
  PossibleAbilitiesData(const EntityComponent& player, const Entities& entities);

  // Leaves out the abilities that the client doesn't know.
  std::vector<EntityComponent*> PossibleAbilities() const;

 private:
  const Entities& entities;
};

// The picture of the player's faction, such as "OstrelBryx". For a faction with leaders or characters, it is the
// picture of the current one, such as "Wendrik_<picture of the character>". If there is no current leader or character,
// ImageName() returns an empty text.
class PlayerImageData : public Following<ImageLookup> {
 public:
  PlayerImageData(const NamedPilesData& piles, const Attribute<std::optional<Factions>>& faction)
      : piles(follow(piles)), faction(follow(faction)) {}

  std::string ImageName() const override;
  std::uint64_t Version() const override;

 private:
  const EntityComponent* leaderPile() const;

  const NamedPilesData& piles;
  const Attribute<std::optional<Factions>>& faction;
};

// The items in all item areas of a player. The version changes with their places, types and statuses.
class AllItemsData : public VersionedDataComponent {
 public:
  struct Item {
    const ItemTypeData* type;
    const StatusData* status;
  };

  explicit AllItemsData(const NamedPilesData& piles) : piles(piles) {}

  const std::vector<Item>& AllItems() const { return refresh(), items; }
  const std::vector<EntityComponent*>& GetItemPiles() const { return refresh(), areas; }
  std::uint64_t Version() const override { return refresh(), changes; }

 private:
  void refresh() const;
  bool moved(std::uint64_t& seen, std::uint64_t now) const;

  const NamedPilesData& piles;
  mutable std::vector<EntityComponent*> areas;
  mutable std::vector<Item> items;
  mutable std::uint64_t seenPiles = 0, seenAreas = 0, seenItems = 0;
  mutable std::uint64_t changes = 1;
};

}  // namespace client::match
