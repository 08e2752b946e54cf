#pragma once

#include <string>

#include "client/match/renderers/entity_values.h"

// What templates can ask about a wanderer, by these names.
namespace client::match::WendrikValues {

// Of a wanderer: the cards that it draws in the evening, the items that it refreshes in birdsong, its undamaged swords.
std::string WandererDraws(const EntityComponent& player, EntityValues& values);
std::string Refreshes(const EntityComponent& player, EntityValues& values);
std::string Swords(const EntityComponent& player, EntityValues& values);

// Of an item: a sentence on its being exhausted or damaged, or nothing.
std::string ItemState(const EntityComponent& item, EntityValues& values);

// Of an open quest: what it would score for whoever holds the device, or else for the first wanderer.
std::string QuestPoints(const EntityComponent& quest, EntityValues& values);

// Of the abilities to aid and to quest, in their owner's daylight: how many aids it could give where it stands, and
// how many of the open quests it could choose from. Nothing for any other ability.
std::string TimesPossible(const EntityComponent& ability, EntityValues& values);

}  // namespace client::match::WendrikValues
