/*
 * Reads the attributes of entities for the rules, and constructs the basic entity classes of the
 * game. The readers are free functions that replace a missing attribute with a fixed default, so
 * callers can compare the result without a check. A new entity gets its archetype from the caller,
 * whereas a restored one looks it up by the ID in its stored attributes. The constructors for new
 * areas and items also do what a restored entity already has from its stored state: attach the
 * area to its player, or set the attributes of the item.
 */
#include "game/entities/kavon_entity.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/entities/player_entity.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/match_state.h"
#include "game/attributes.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/entity_names.h"
#include "game/match/kavon_match.h"

namespace game {
namespace {

// The list is tested before it is dereferenced, so an entity without a StatusList has none of the
// statuses.
bool hasStatus(const Entity& entity, Statuses status) {
  const auto statuses = entity.GetAttributeValue(KavonAttributes::StatusList);
  return statuses && std::ranges::count(*statuses, status) > 0;
}

std::string displayName(const Entity& entity) {
  const auto name = entity.GetAttributeValue(TCAttributes::Name);
  return name ? name->DisplayText() : "";
}

// Works on the stored data because it runs in the initializer list of KavonEntity. Missing
// attributes and a missing ArchID both end as an empty ID, and so as nullptr.
const KavonArchetype* archetypeOf(const SerializedEntity& stored) {
  const ArchetypeID id =
      stored.attributes ? stored.attributes->GetAttributeValue(KavonAttributes::ArchID) : ArchetypeID();
  // The pointer refers to an entry of the shared collection, so entities don't own their archetype
  // and must not delete it.
  return id ? &KavonArchetypes::Instance().Get(id) : nullptr;
}

}  // namespace

// Two entities without a faction both give Invalid and so compare equal. IsHostileClearing()
// therefore rules out Invalid before it asks about hostility.
Factions Faction(const Entity& entity) { return entity.GetAttributeValue(KavonAttributes::Faction, Factions::Invalid); }
Suits Suit(const Entity& entity) { return entity.GetAttributeValue(KavonAttributes::Suit, Suits::Invalid); }
PieceTypes PieceType(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::PieceType, PieceTypes::Invalid);
}
TokenTypes TokenType(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::TokenType, TokenTypes::None);
}
BuildingTypes BuildingType(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::BuildingType, BuildingTypes::None);
}
ItemTypes ItemType(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::ItemType, ItemTypes::Invalid);
}
ItemSources ItemSource(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::ItemSource, ItemSources::Invalid);
}
CraftingTypes CraftingType(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::CraftingType, CraftingTypes::Invalid);
}
WendrikCharacters WendrikCharacter(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::WendrikCharacter, WendrikCharacters::Unknown);
}
int VictoryPoints(const Entity& entity) { return entity.GetAttributeValue(KavonAttributes::VictoryPoints, 0); }
ArchetypeID ArchID(const Entity& entity) { return entity.GetAttributeValue(KavonAttributes::ArchID); }

std::vector<ItemTypes> ItemList(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::ItemList, {});
}
std::vector<Suits> CraftCost(const Entity& entity) { return entity.GetAttributeValue(KavonAttributes::CraftCost, {}); }
std::vector<CardTrait> CardTraits(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::CardTraits, {});
}
std::vector<EbblingService> BoughtEbblingServices(const Entity& entity) {
  return entity.GetAttributeValue(KavonAttributes::BoughtEbblingServices, {});
}

// Counting is fine on the temporary vector that CardTraits() returns; an iterator into it would
// dangle.
bool HasCardTrait(const Entity& entity, CardTrait trait) { return std::ranges::count(CardTraits(entity), trait) > 0; }
bool IsExhausted(const Entity& entity) { return hasStatus(entity, Statuses::Exhausted); }
bool IsDamaged(const Entity& entity) { return hasStatus(entity, Statuses::Damaged); }
// The two statuses are independent, so an item that is refreshed but still damaged isn't fresh.
bool IsFresh(const Entity& entity) { return !IsExhausted(entity) && !IsDamaged(entity); }

KavonEntity::KavonEntity(KavonMatch& match, std::string name, PlayerEntity* owningPlayer,
                         const KavonArchetype* archetype)
    : Entity(match, owningPlayer, archetype, std::move(name)), match(match), archetype(archetype) {}
KavonEntity::KavonEntity(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : Entity(match, stored, parent), match(match), archetype(archetypeOf(stored)) {}

KavonPlayArea::KavonPlayArea(KavonMatch& match, std::string name, PlayerEntity* owningPlayer)
    : KavonEntity(match, std::move(name), owningPlayer) {
  // The base constructor sets the owner but no parent. Without this move, FindChild() on the
  // player would not find the area.
  MoveTo(owningPlayer);
}

KavonItem::KavonItem(KavonMatch& match, ItemTypes type, PlayerEntity* owningPlayer)
    : KavonEntity(match, EntityNames::KavonItem, owningPlayer) {
  SetAttribute(KavonAttributes::PieceType, PieceTypes::Item);
  SetAttribute(KavonAttributes::ItemType, type);
}

std::string KavonItem::ToString() const {
  return fmt::format(" [{} - {}]", displayName(*this), EnumUtil::ToString(ItemType(*this)));
}
std::string KavonPlayable::ToString() const {
  return fmt::format(" [{} - {}]", displayName(*this), EnumUtil::ToString(Suit(*this)));
}
std::string KavonPersonality::ToString() const { return fmt::format(" [{}]", displayName(*this)); }

}  // namespace game
