/*
 * Makes small predicates on a single entity, which filters and conditions combine with `And` and
 * `std::not_fn`. Two helpers carry most of the work: `having` compares one attribute with a value,
 * and `inside` applies a predicate to the parent, so nesting it climbs the tree. The predicates
 * own copies of their arguments and can be kept after the call.
 */
#include "game/filters/entity_filters.h"

#include <algorithm>
#include <utility>

#include "engine/entities/ability.h"
#include "game/attributes.h"
#include "game/entities/kavon_entity.h"

namespace game {
namespace {

template <class T>
EntityFilter having(T (*read)(const Entity&), const T& value) {
  return [read, value](const Entity& entity) { return read(entity) == value; };
}

// An entity without a parent is rejected, so the predicate isn't called on null.
EntityFilter inside(EntityFilter parent) {
  return [parent = std::move(parent)](const Entity& entity) { return entity.Parent() && parent(*entity.Parent()); };
}

}  // namespace

EntityFilter SelectZone(int zone) {
  // An entity without an index reads as -1, so it matches no zone from 0 up.
  return [zone](const Entity& entity) { return entity.GetAttributeValue(KavonAttributes::Index, -1) == zone; };
}

EntityFilter SelectWarriorAtZone(int zone) { return inside(SelectZone(zone)); }

EntityFilter SelectFactionPieceAtZone(int zone, Factions faction) {
  return And(SelectWarriorAtZone(zone), SelectFaction(faction));
}

EntityFilter SelectBuildingAtZone(int zone, BuildingTypes type) {
  return And(SelectWarriorAtZone(zone), having(BuildingType, type));
}

EntityFilter SelectArchetype(const ArchetypeID& content) { return having(ArchID, content); }

EntityFilter ParentParentSelectArchetype(const ArchetypeID& content) {
  // From an ability, the first step up reaches its parent and the second the card.
  return inside(inside(SelectArchetype(content)));
}

EntityFilter SelectAbility(const AbilityID& ability) {
  return [ability](const Entity& entity) {
    const auto* offered = dynamic_cast<const AbilityDefinition*>(&entity);
    return offered && offered->GetAbilityID() == ability;
  };
}

EntityFilter SelectItem(ItemTypes type) { return having(ItemType, type); }

EntityFilter SelectPiece(PieceTypes type) { return having(PieceType, type); }

EntityFilter SelectSuit(Suits suit) { return having(Suit, suit); }

EntityFilter SelectFaction(Factions faction) { return having(Faction, faction); }

EntityFilter SelectDecree(DecreeTypes column) {
  return [column](const Entity& entity) {
    // Without a list of columns the entity is rejected.
    return std::ranges::count(entity.GetAttributeValue(KavonAttributes::DecreeList, {}), column) > 0;
  };
}

EntityFilter SelectEntity(const EntityID& id) { return SelectAnyOfEntities({id}); }

EntityFilter SelectAnyOfEntities(std::vector<EntityID> ids) {
  return [ids = std::move(ids)](const Entity& entity) { return std::ranges::count(ids, entity.entityID) > 0; };
}

}  // namespace game
