#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/entities/kavon_player_entity.h"

// What a seat makes in Initialize(): the areas, pieces and abilities of its faction. Nobody is told, since the players
// get the whole state when the match begins.
//
//   sawmills = CreateArea(*this, EntityNames::Sawmills);
//   CreateWarriors(*this, 25, *warriorArea);
//   CreateBuilding(*this, BuildingTypes::Sawmill, EntityNames::Sawmill, *sawmills);
//   CreateFactionAbilities(*this);
//   SetAttribute(KavonAttributes::PossibleAvailableSelections, PossibleSelections(*this));
namespace game {

template <class Area = KavonPlayArea>
Area* CreateArea(KavonPlayerEntity& player, std::string name) {
  return &Create<Area>(player.match, std::move(name), &player);
}

// Each piece belongs to the player, and is of its faction.
void CreateWarriors(KavonPlayerEntity& player, int count, Entity& supply);
KavonEntity& CreateBuilding(KavonPlayerEntity& player, BuildingTypes type, std::string name, Entity& supply);
KavonEntity& CreateToken(KavonPlayerEntity& player, TokenTypes type, std::string name, Entity& supply);

// Those that the content of the faction names, in that order.
void CreateFactionAbilities(KavonPlayerEntity& player, const std::vector<AbilityID>& leftOut = {});

using AbilityCondition = std::function<bool(const AbilityDefinition&)>;

// The abilities that the player can ever be offered: those for which the condition holds, all without one, and then the
// undo ability. Where a lesson has set OverridePossibleAvailableSelections, they are instead
// those that it names and for which `inLesson` holds, without the undo ability.
std::vector<EntityID> PossibleSelections(const KavonPlayerEntity& player, const AbilityCondition& usually = {},
                                         const AbilityCondition& inLesson = {});

}  // namespace game
