/*
 * Turns a player's attributes and piles into ready-made values: scores, abilities, the name of a
 * faction picture and a list of items. The first three are read from their sources on request. The
 * item list is cached instead, and its getters and Version() call refresh() first, so callers
 * needn't do so.
 */
#include "client/match/data/player_data.h"

#include <algorithm>
#include <utility>

#include "client/match/model/entity_kinds.h"
#include "client/ui/entities/entities.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"

namespace client::match {

PlayerVictoryPointData::PlayerVictoryPointData(const EntityComponent& player)
    : points(follow(player.GetAttribute(KavonAttributes::VictoryPoints))),
      dominance(follow(player.GetAttribute(KavonAttributes::ActivatedDominance))),
      coalition(follow(player.GetAttribute(KavonAttributes::CoalitionWith))) {}

PossibleAbilitiesData::PossibleAbilitiesData(const EntityComponent& player, const Entities& entities)
    : AttributeData(player.GetAttribute(KavonAttributes::PossibleAvailableSelections)), entities(entities) {}

std::vector<EntityComponent*> PossibleAbilitiesData::PossibleAbilities() const {
  std::vector<EntityComponent*> abilities;
  for (const EntityID& id : OrEmpty(value())) {
    if (EntityComponent* ability = entities.Find(id)) abilities.push_back(ability);
  }
  return abilities;
}

const EntityComponent* PlayerImageData::leaderPile() const {
  const EntityComponent* pile = piles.Find(EntityNames::ActiveLeader);
  return pile ? pile : piles.Find(EntityNames::ActiveCardArea);
}

// Uses the first card in the pile that has a picture; cards without one are passed over.
std::string PlayerImageData::ImageName() const {
  const EntityComponent* pile = leaderPile();
  if (!pile) return faction.ValueAsString();
  for (const EntityComponent* card : pile->Children()) {
    if (const auto* image = card->TryGetOne<ImageLookup>()) return faction.ValueAsString() + "_" + image->ImageName();
  }
  return {};
}

// The picture also depends on the cards in the pile, which the constructor doesn't follow, so
// their version is added here.
std::uint64_t PlayerImageData::Version() const {
  const EntityComponent* pile = leaderPile();
  return Following::Version() + (pile ? pile->Children().Version() : 0);
}

// Stores `now` while comparing, so each change is reported once. If `seen` is 4, moved(seen, 5)
// returns true, and the same call again returns false.
bool AllItemsData::moved(std::uint64_t& seen, std::uint64_t now) const {
  if (std::exchange(seen, now) == now) return false;
  ++changes;
  return true;
}

// Brings the lists of item areas and items up to date. Increments `changes` if the piles, the areas or the items have
// changed since the last call.
void AllItemsData::refresh() const {
  // Kept in a variable because a second call to moved() would return false, and the item list
  // below needs the answer too.
  const bool otherAreas = moved(seenPiles, piles.Version());
  if (otherAreas) {
    areas.clear();
    for (const auto& [name, pile] : piles.Piles()) {
      if (Is(*pile, KavonEntityFlags::ItemArea)) areas.push_back(pile);
    }
  }

  std::uint64_t sum = 0;
  std::size_t introduced = 0;  // items that have data components; an item gets these only some time after it was added
  for (const EntityComponent* area : areas) {
    sum += area->Version();
    introduced += std::ranges::count_if(area->Children(), &EntityComponent::Introduced);
  }
  // moved() comes first so that `seenAreas` is updated even if the areas are new; otherwise the
  // next call would count this change again. The last condition catches late data components: if
  // two items are listed and a third is introduced, 3 > 2 rebuilds the list.
  if (moved(seenAreas, sum) || otherAreas || introduced > items.size()) {
    items.clear();
    for (const EntityComponent* area : areas) {
      for (const EntityComponent* item : area->Children()) {
        if (const auto* type = item->TryGetOne<ItemTypeData>()) items.push_back({type, &item->GetOne<StatusData>()});
      }
    }
  }

  // Summed after the rebuild, so that it covers the items now listed.
  sum = 0;
  for (const Item& item : items) sum += item.type->Version() + item.status->Version();
  moved(seenItems, sum);
}

}  // namespace client::match
