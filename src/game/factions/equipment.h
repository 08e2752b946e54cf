#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/entities/kavon_player_entity.h"

// Functions with which the Initialize() of a player class creates the areas, pieces and abilities of its faction. No
// messages are sent, because the players get the whole state when the match begins.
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

// These create pieces that belong to the player and to the player's faction.
void CreateWarriors(KavonPlayerEntity& player, int count, Entity& supply);
KavonEntity& CreateBuilding(KavonPlayerEntity& player, BuildingTypes type, std::string name, Entity& supply);
KavonEntity& CreateToken(KavonPlayerEntity& player, TokenTypes type, std::string name, Entity& supply);

// Creates the abilities that the archetype of the faction lists, in that order, except for `leftOut`.
void CreateFactionAbilities(KavonPlayerEntity& player, const std::vector<AbilityID>& leftOut = {});

using AbilityCondition = std::function<bool(const AbilityDefinition&)>;

// Returns the player's own abilities, whether or not they can be used now. Normally, these are the abilities that meet
// the condition `usually`, and the undo ability.
//
// A lesson can set a list of abilities in the attribute OverridePossibleAvailableSelections. In that case, the result
// consists of the abilities in this list that meet the condition `inLesson`, without the undo ability. An empty
// condition is met by all abilities.
std::vector<EntityID> PossibleSelections(const KavonPlayerEntity& player, const AbilityCondition& usually = {},
                                         const AbilityCondition& inLesson = {});

}  // namespace game
