#pragma once

#include <string_view>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;

// Returns the rules that a scenario adds to a match. They must run before anything else. Most scenarios add none. The
// person's win condition isn't part of the returned action: this function sets it immediately.
//
// In a resumed match, the rules react to events again, but deal no cards a second time.
ActionPtr GetCampaignAction(KavonMatch& match, std::string_view scenario, bool isReconnect);

// Makes GetCampaignAction() provide the rules of every scenario that has "Campaign" in its name and no script of its
// own.
void RegisterCampaigns();

}  // namespace game
