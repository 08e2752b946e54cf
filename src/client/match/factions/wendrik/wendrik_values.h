#pragma once

#include <string>

#include "client/match/renderers/entity_values.h"

// Values about a wanderer, for texts in templates: "{Swords}" is replaced by the result of Swords().
namespace client::match::WendrikValues {

// How many cards a wanderer draws in the evening, how many items it refreshes in birdsong, and how many undamaged
// swords it has.
std::string WandererDraws(const EntityComponent& player, EntityValues& values);
std::string Refreshes(const EntityComponent& player, EntityValues& values);
std::string Swords(const EntityComponent& player, EntityValues& values);

// Returns a text that says if the item is exhausted or damaged, comes from a ruin, or can be taken by a wanderer.
// Otherwise empty.
std::string ItemState(const EntityComponent& item, EntityValues& values);

// Returns the points that an open quest would score for the player at the device, or if that is no wanderer, for the
// first wanderer.
std::string QuestPoints(const EntityComponent& quest, EntityValues& values);

// Returns how many aids the wanderer could give in its clearing (for the ability to aid), or how many of the open
// quests it could choose from (for the ability to quest). Returns 0 outside of its daylight, and an empty string for
// any other ability.
std::string TimesPossible(const EntityComponent& ability, EntityValues& values);

// For the ability to explore, returns "Nothing" if the wanderer has looked into the ruin in its clearing before, and
// may take none of the items there. Otherwise empty.
std::string Finds(const EntityComponent& ability, EntityValues& values);

}  // namespace client::match::WendrikValues
