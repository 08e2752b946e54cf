/*
 * Finds the entity that a view shows. ProvideData() hands the match's entities to pick(), which
 * looks up a board place, a pile, a track, a marker or an ability from the provider's fields.
 * Markers and abilities also depend on the active local player, so their result can differ after
 * another player takes over. A null result means that nothing was found, but the board lookup
 * throws instead.
 */
#include "client/match/views/data_providers.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/setup/faction_utils.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Returns the first child with this attribute value, or nullptr. `pile` may be nullptr.
template <class Key, class Wanted>
EntityComponent* firstChildWith(const EntityComponent* pile, const Key& key, Wanted wanted) {
  // A child without the attribute doesn't match, because an empty optional never equals a value.
  if (pile)
    for (EntityComponent* child : pile->Children())
      if (child->GetAttributeValue(key) == wanted) return child;
  return nullptr;
}

}  // namespace

EntityComponent* KavonViewDataProvider::ProvideData(const EntityInitializationContext& context) {
  // The cast to a reference throws std::bad_cast if the entities are of another kind.
  return pick(dynamic_cast<const KavonEntities&>(context.entities));
}

EntityComponent* BoardNodeDataProvider::pick(const KavonEntities& entities) {
  if (!entities.Board()) throw std::logic_error("Can't try to get entities before game state is processed");
  // The size must be signed: compared with an unsigned size, -1 would turn into a huge number and
  // throw. With 12 children, 11 is the last valid index, and -1 passes and gives the board.
  if (nodeIndex >= std::ssize(entities.Board()->Children())) throw std::out_of_range("The board has no such place");
  return nodeIndex < 0 ? entities.Board() : entities.Board()->Children()[nodeIndex];
}

EntityComponent* PlaymatPileDataProvider::pick(const KavonEntities& entities) {
  EntityComponent* pile = pileName.empty() ? entities.Playmat() : entities.GetPlaymatPile(pileName);
  if (!pile) LogError("Could not find playmat pile {}", pileName);
  return pile;
}

EntityComponent* FactionPileDataProvider::pick(const KavonEntities& entities) {
  return entities.GetPlayerPile(playerFaction, pileName);
}

EntityComponent* GardensDataProvider::pick(const KavonEntities& entities) {
  const EntityComponent* gardens = entities.GetPlayerPile(Factions::VessaCult, EntityNames::Gardens);
  EntityComponent* track = firstChildWith(gardens, KavonAttributes::Suit, trackSuit);
  // Missing gardens give nullptr without an error. Only gardens that lack a track of this suit are
  // reported.
  if (gardens && !track) WriteLog(LogKind::Error, "No track found, unable to provide gardens data", this);
  return track;
}

EntityComponent* WendrikRelationshipDataProvider::pick(const KavonEntities& entities) {
  const EntityComponent* local = entities.GetActiveLocalPlayer();
  Factions owner = local ? local->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid) : Factions::Invalid;
  Factions other = faction;
  // The marker lies in the tokens area of a wanderer. If the local player isn't one, the roles are
  // swapped: the area of `faction` is searched for the local player's faction. If both are
  // wanderers, the local player's area is used. If neither is, there is no area to search.
  if (!FactionUtils::IsWanderer(owner)) std::swap(owner, other);
  const EntityComponent* markers =
      FactionUtils::IsWanderer(owner) ? entities.GetPlayerPile(owner, EntityNames::TokensArea) : nullptr;
  EntityComponent* marker = firstChildWith(markers, KavonAttributes::Faction, other);
  if (!marker) Object().SetActive(false);
  return marker;
}

EntityComponent* ActivePlayerAbilityDataProvider::pick(const KavonEntities& entities) {
  const EntityComponent* local = entities.GetActiveLocalPlayer();
  const auto* own = local ? local->TryGetOne<AbilityData>() : nullptr;
  if (!own) return nullptr;
  const std::vector<EntityComponent*> abilities = own->Abilities();
  const auto found = std::ranges::find(abilities, AbilityID(abilityID), [](const EntityComponent* ability) {
    return ability->GetAttributeValue(CoreAttributes::AbilityIDAttribute, AbilityID());
  });
  return found == abilities.end() ? nullptr : *found;
}

DESCRIBE_RECORD(BoardNodeDataProvider, void, MEMBER(nodeIndex, "nodeIndex"))
DESCRIBE_RECORD(PlaymatPileDataProvider, void, MEMBER(pileName, "pileName"))
DESCRIBE_RECORD(FactionPileDataProvider, void, MEMBER(playerFaction, "playerFaction"), MEMBER(pileName, "pileName"))
DESCRIBE_RECORD(GardensDataProvider, void, MEMBER(trackSuit, "trackSuit"))
DESCRIBE_RECORD(WendrikRelationshipDataProvider, void, MEMBER(faction, "faction"))
DESCRIBE_RECORD(ActivePlayerAbilityDataProvider, void, MEMBER(abilityID, "abilityID"))

}  // namespace client::match
