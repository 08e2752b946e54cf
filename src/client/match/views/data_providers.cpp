#include "client/match/views/data_providers.h"

#include <stdexcept>
#include <utility>

#include "client/core/data/subscriber.h"
#include "client/match/data/player_data.h"
#include "client/match/model/kavon_entities.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// None, too, without a pile.
template <class Key, class Wanted>
EntityComponent* firstChildWith(const EntityComponent* pile, const Key& key, Wanted wanted) {
  if (pile)
    for (EntityComponent* child : pile->Children())
      if (child->GetAttributeValue(key) == wanted) return child;
  return nullptr;
}

}  // namespace

EntityComponent* KavonViewDataProvider::ProvideData(const EntityInitializationContext& context) {
  return pick(dynamic_cast<const KavonEntities&>(context.entities));
}

EntityComponent* BoardNodeDataProvider::pick(const KavonEntities& entities) {
  if (!entities.Board()) throw std::logic_error("Can't try to get entities before game state is processed");
  return nodeIndex < 0 ? entities.Board() : entities.Board()->Children()[nodeIndex];
}

EntityComponent* PlaymatPileDataProvider::pick(const KavonEntities& entities) {
  EntityComponent* pile = pileName.empty() ? entities.Playmat() : entities.GetPlaymatPile(pileName);
  if (!pile) LogError("Could not find playmat pile {}", pileName);
  return pile;
}

EntityComponent* FactionPlayerDataProvider::pick(const KavonEntities& entities) {
  return entities.GetPlayerByFaction(factionPlayer);
}

EntityComponent* FactionPileDataProvider::pick(const KavonEntities& entities) {
  return entities.GetPlayerPile(playerFaction, pileName);
}

EntityComponent* TickwellActiveOrderDataProvider::pick(const KavonEntities& entities) {
  const EntityComponent* zone = entities.GetPlayerPile(playerFaction, EntityNames::ActiveOrderZone);
  return zone && !zone->Children().empty() ? zone->Children()[0] : nullptr;
}

EntityComponent* GardensDataProvider::pick(const KavonEntities& entities) {
  const EntityComponent* gardens = entities.GetPlayerPile(Factions::VessaCult, EntityNames::Gardens);
  EntityComponent* track = firstChildWith(gardens, KavonAttributes::Suit, trackSuit);
  if (gardens && !track) WriteLog(LogKind::Error, "No track found, unable to provide gardens data", this);
  return track;
}

EntityComponent* ActivePlayerAbilityDataProvider::pick(const KavonEntities& entities) {
  const EntityComponent* player = entities.GetActiveLocalPlayer();
  if (const auto* known = player ? player->TryGetOne<AbilityData>() : nullptr)
    for (EntityComponent* ability : known->Abilities())
      if (ability->GetAttributeValue(CoreAttributes::AbilityIDAttribute) == abilityID) return ability;
  return nullptr;
}

EntityComponent* WendrikRelationshipDataProvider::pick(const KavonEntities& entities) {
  const auto wanders = [](Factions who) { return who == Factions::Wendrik || who == Factions::SecondWendrik; };
  const EntityComponent* local = entities.GetActiveLocalPlayer();
  Factions owner = local ? local->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid) : Factions::Invalid;
  Factions other = faction;
  if (!wanders(owner)) std::swap(owner, other);
  const EntityComponent* markers = wanders(owner) ? entities.GetPlayerPile(owner, EntityNames::TokensArea) : nullptr;
  EntityComponent* marker = firstChildWith(markers, KavonAttributes::Faction, other);
  if (!marker) Object().SetActive(false);
  return marker;
}

void FactionPlayerImageDataProvider::onStart() {
  auto* provider = Object().Find<SubscriptionProvider>();
  const KavonEntities* entities = TryMatchEntities();
  const EntityComponent* player = entities ? entities->GetPlayerByFaction(factionPlayer) : nullptr;
  if (provider && player) provider->SetData(Compose(PlayerImageData(player->GetOne<PlayerImageData>())));
}

DESCRIBE_RECORD(BoardNodeDataProvider, void, MEMBER(nodeIndex, "nodeIndex"))
DESCRIBE_RECORD(PlaymatPileDataProvider, void, MEMBER(pileName, "pileName"))
DESCRIBE_RECORD(FactionPlayerDataProvider, void, MEMBER(factionPlayer, "factionPlayer"))
DESCRIBE_RECORD(FactionPileDataProvider, void, MEMBER(playerFaction, "playerFaction"), MEMBER(pileName, "pileName"))
DESCRIBE_RECORD(TickwellActiveOrderDataProvider, void, MEMBER(playerFaction, "playerFaction"))
DESCRIBE_RECORD(GardensDataProvider, void, MEMBER(trackSuit, "trackSuit"))
DESCRIBE_RECORD(ActivePlayerAbilityDataProvider, void, MEMBER(abilityID, "abilityID"))
DESCRIBE_RECORD(WendrikRelationshipDataProvider, void, MEMBER(faction, "faction"))
DESCRIBE_RECORD(FactionPlayerImageDataProvider, void, MEMBER(factionPlayer, "factionPlayer"))

}  // namespace client::match
