#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/data/attribute_data.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"
#include "game/records/track_position_info.h"

// Data components for cards, pieces, clearings and piles.

namespace client::match {

struct SuitData : OptionalData<Suits> {
  using AttributeData::AttributeData;
  std::optional<Suits> Suit() const { return value(); }
};

// The faction to which something belongs; for a clearing, the faction that rules it.
class FactionData : public OptionalData<Factions> {
 public:
  using AttributeData::AttributeData;
  // Creates a component that belongs to no entity, for menus and prompts.
  explicit FactionData(std::optional<Factions> faction);

  std::optional<Factions> Faction() const { return value(); }
  // Does nothing if this belongs to an entity.
  void SetFaction(std::optional<Factions> faction);

 private:
  explicit FactionData(const std::shared_ptr<Attribute<std::optional<Factions>>>& own)
      : AttributeData(*own, own), own(own.get()) {}

  Attribute<std::optional<Factions>>* own = nullptr;
};

struct CostData : OptionalData<int> {
  using AttributeData::AttributeData;
  std::optional<int> Cost() const { return value(); }
};

struct DrawRateData : OptionalData<int> {
  using AttributeData::AttributeData;
  int DrawRate() const { return value().value_or(0); }
};

struct DeliveryPresentsData : OptionalData<int> {
  using AttributeData::AttributeData;
  int Presents() const { return value().value_or(0); }
};

struct ItemTypeData : OptionalData<ItemTypes> {
  using AttributeData::AttributeData;
  ItemTypes ItemType() const { return value().value_or(ItemTypes::Invalid); }
};

struct ItemSourceData : OptionalData<ItemSources> {
  using AttributeData::AttributeData;
  ItemSources ItemSource() const { return value().value_or(ItemSources::Invalid); }
};

struct StatusData : SharedData<std::vector<Statuses>> {
  using AttributeData::AttributeData;
  const std::vector<Statuses>& StatusList() const { return OrEmpty(value()); }
  bool Is(Statuses status) const;
};

// The columns of the decree to which a leader adds viziers.
struct DecreeListData : SharedData<std::vector<DecreeTypes>> {
  using AttributeData::AttributeData;
  const std::vector<DecreeTypes>& DecreeList() const { return OrEmpty(value()); }
  // Returns a text that names a leader's two columns, or an empty text for other cards.
  std::string DisplayText() const;
};

class VictoryPointsData : public OptionalData<int> {
 public:
  using AttributeData::AttributeData;
  // For points that belong to no entity, such as those on a banner.
  explicit VictoryPointsData(int points);

  std::optional<int> VictoryPoints() const { return fixed ? fixed : value(); }
  // Makes VictoryPoints() return `points` from now on, instead of the value of the attribute. The version stays the
  // same, so this doesn't cause another update.
  void SetPoints(int points) { fixed = points; }

 private:
  std::optional<int> fixed;
};

// The picture whose name is the value of an attribute.
class ImageFromAttribute : public ImageLookup {
 public:
  explicit ImageFromAttribute(const IAttribute& attribute) : attribute(attribute) {}

  std::string ImageName() const override { return attribute.ValueAsString(); }
  std::uint64_t Version() const override { return attribute.Version(); }

 private:
  const IAttribute& attribute;
};

// The relationship between the wanderer and a faction. ImageName() and DisplayText() return an empty text for an
// unknown status.
struct RelationshipData : AttributeData<std::optional<int>, ImageLookup> {
  using AttributeData::AttributeData;
  std::string ImageName() const override;
  // Returns how often the wanderer must give aid in one turn to improve the relationship; empty for hostile and allied
  // factions.
  std::string DisplayText() const;
};

class CraftingData : public Following<> {
 public:
  explicit CraftingData(const EntityComponent& card);

  const std::vector<Suits>& CraftingCost() const { return OrEmpty(cost.Value()); }
  const std::vector<ItemTypes>& Items() const { return OrEmpty(items.Value()); }

 private:
  const Attribute<std::shared_ptr<std::vector<Suits>>>& cost;
  const Attribute<std::shared_ptr<std::vector<ItemTypes>>>& items;
};

// A pile, which may be a track on a faction's board. The pieces on a track cover its last slots.
class TrackInfoData : public Following<> {
 public:
  explicit TrackInfoData(const EntityComponent& pile);

  // Returns -1 if the pile isn't a track.
  int MaxCount() const { return track.HasValue() ? static_cast<int>(track.Value()->size()) : -1; }
  int CurrentCount() const { return static_cast<int>(pieces.size()); }
  // All values are -1 for a slot that doesn't exist.
  TrackPositionInfo GetTrackInfoForSlot(int slot) const;
  // Returns how many cards the track lets its player draw: one, and what the uncovered slots add.
  int TotalDrawRate() const;

 private:
  const VersionedList<EntityComponent*>& pieces;
  const Attribute<std::shared_ptr<std::vector<TrackPositionInfo>>>& track;
};

// The piles that are children of the playmat, the board or a player.
class NamedPilesData : public VersionedDataComponent {
 public:
  explicit NamedPilesData(EntityComponent& parent) : parent(parent) {}

  EntityComponent& ParentEntity() const { return parent; }
  const OrderedMap<std::string, EntityComponent*>& Piles() const { return piles; }
  // Returns null if there is no such pile.
  EntityComponent* Find(std::string_view name) const;
  void RegisterPile(EntityComponent& pile);

 private:
  EntityComponent& parent;
  OrderedMap<std::string, EntityComponent*> piles;
};

// The abilities of a card or a player. The abilities are children of a separate container entity, but this component
// belongs to the card or the player.
class AbilityData : public VersionedDataComponent {
 public:
  explicit AbilityData(const EntityComponent& container) : container(container) {}

  std::vector<EntityComponent*> Abilities() const;
  // In the order of Abilities().
  std::vector<AbilityID> AbilityIDs() const;
  std::vector<EntityID> EntityIDs() const;
  std::uint64_t Version() const override { return container.Children().Version(); }

 private:
  const EntityComponent& container;
};

}  // namespace client::match
