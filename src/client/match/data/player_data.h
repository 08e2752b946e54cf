#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/match/data/piece_data.h"

// What there is to show of a player.

namespace client::ui {
class Entities;
}

namespace client::match {

struct PlayerActionData : OptionalData<int> {
  using AttributeData::AttributeData;
  std::optional<int> RemainingActions() const { return value(); }
};

// The parts of the screen that a lesson keeps from this player, by their names.
struct HiddenUIElementsData : SharedData<std::vector<std::string>> {
  using AttributeData::AttributeData;
  const std::vector<std::string>& HiddenElements() const { return OrEmpty(value()); }
};

// Only the trading faction has it.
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

// All abilities that the player is ever offered.
class PossibleAbilitiesData : public SharedData<std::vector<EntityID>> {
 public:
  PossibleAbilitiesData(const EntityComponent& player, const Entities& entities);

  // Those that the client knows.
  std::vector<EntityComponent*> PossibleAbilities() const;

 private:
  const Entities& entities;
};

// The faction's picture: "OstrelBryx". Of a faction with leaders or characters, that of the current one,
// "Wendrik_<its picture>", and none while there is none.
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

// The items in all of a player's item areas. The version moves with their places, types and statuses.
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
