#pragma once

#include <vector>

#include "ai/ai.h"
#include "game/factions/tickwell/wendbot_player.h"

// The steps of the automated wanderer's daylight. Each is paid with fresh items of the satchel, of any kind, and ends
// without a word where it can't be taken. A walk that leads up to it is spent all the same.
namespace ai {

// Walks to the nearest ruin, and takes an item from it for one item.
Steps<ActionPtr> WendbotExplore(WendbotPlayer* bot);

// Walks to the nearest clearing of its quest's suit, and completes the quest with two items for a point.
Steps<ActionPtr> WendbotQuest(WendbotPlayer* bot);
// Whether it has the items for both.
bool CanQuest(const WendbotPlayer& bot);
// The next quest of the deck becomes its own.
ActionPtr DrawQuest(WendbotPlayer& bot);

// Takes the crafted items of the player in its clearing who has the fewest points, each for one item. For each it
// scores a point, and the player draws a card.
Steps<ActionPtr> WendbotAid(WendbotPlayer* bot);

// Walks to the nearest piece of the leader and battles there: once for one item, and then again and again for two.
Steps<ActionPtr> WendbotBattle(WendbotPlayer* bot);
// Whether a match was left within that step. The step goes on by itself.
bool IsMidBattleStep(const WendbotPlayer& bot);

// Repairs an item for one item.
Steps<ActionPtr> WendbotRepair(WendbotPlayer* bot);
// Uses the special of its character for one item.
Steps<ActionPtr> WendbotSpecial(WendbotPlayer* bot);

// ---- Its items

std::vector<Entity*> DamagedItems(const WendbotPlayer& bot);
bool CanPay(const WendbotPlayer& bot, int items);
// Exhausts the first fresh ones of the satchel.
Steps<ActionPtr> WendbotExhaust(WendbotPlayer* bot, int items);

}  // namespace ai
