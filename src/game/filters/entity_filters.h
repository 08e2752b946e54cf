#pragma once

#include <vector>

#include "engine/entities/selection_filter.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

// How a filter tells the entity that it means among those on offer. A zone is the index of a node of the board.
namespace game {

using EntityFilter = PlayerSelectionFiltering::EntityFilter;

EntityFilter SelectZone(int zone);
// Any piece that stands there, not only a warrior.
EntityFilter SelectWarriorAtZone(int zone);
EntityFilter SelectFactionPieceAtZone(int zone, Factions faction);
EntityFilter SelectBuildingAtZone(int zone, BuildingTypes type);

EntityFilter SelectArchetype(const ArchetypeID& content);
// An ability of a card of that content.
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
