#pragma once

#include <string_view>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;

// The rules that a scenario adds to a match, to be run before anything else; for most names there are none. The person
// gets the scenario's way to win at once. A resumed match has its reactions again, and is dealt nothing twice.
ActionPtr GetCampaignAction(KavonMatch& match, std::string_view scenario, bool isReconnect);

// Enters them as the script of every scenario that has "Campaign" in its name.
void RegisterCampaigns();

}  // namespace game
