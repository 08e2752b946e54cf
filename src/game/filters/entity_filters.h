#pragma once

#include <vector>

#include "engine/entities/selection_filter.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

// Functions that create conditions for entities, such as "is a card of this suit". A selection filter uses such a
// condition to find the entity that the player should choose. A zone is the index of a node of the board.
namespace game {

using EntityFilter = PlayerSelectionFiltering::EntityFilter;

EntityFilter SelectZone(int zone);
// Accepts any piece in the zone, not only a warrior.
EntityFilter SelectWarriorAtZone(int zone);
EntityFilter SelectFactionPieceAtZone(int zone, Factions faction);
EntityFilter SelectBuildingAtZone(int zone, BuildingTypes type);

EntityFilter SelectArchetype(const ArchetypeID& content);
// Accepts an ability of a card that has this archetype.
EntityFilter ParentParentSelectArchetype(const ArchetypeID& content);
EntityFilter SelectAbility(const AbilityID& ability);

EntityFilter SelectItem(ItemTypes type);
EntityFilter SelectPiece(PieceTypes type);
EntityFilter SelectSuit(Suits suit);
EntityFilter SelectFaction(Factions faction);
EntityFilter SelectDecree(DecreeTypes column);

EntityFilter SelectEntity(const EntityID& id);
EntityFilter SelectAnyOfEntities(std::vector<EntityID> ids);

}  // namespace game
