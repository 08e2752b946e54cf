#pragma once

#include <vector>

#include "ai/ai.h"
#include "game/factions/tickwell/wendbot_player.h"

// The steps of the automated wanderer's daylight. Each step exhausts fresh items from the satchel, and does nothing if
// it isn't possible. The bot may only find that out after it has walked to the place of the step. It doesn't get back
// the items that it exhausted for the walk. The bot's traits may change some steps.
namespace ai {

// Walks to the nearest ruin, exhausts one item, and takes another one from the ruin.
Steps<ActionPtr> WendbotExplore(WendbotPlayer* bot);

// Walks to the nearest clearing of its quest's suit, and completes the quest, which scores a point. Costs two items.
Steps<ActionPtr> WendbotQuest(WendbotPlayer* bot);
// Returns whether the bot has enough items for both the walk to its quest and the quest.
bool CanQuest(const WendbotPlayer& bot);
// Gives the bot the next quest from the deck.
ActionPtr DrawQuest(WendbotPlayer& bot);

// Takes crafted items from the player in the bot's clearing who has the fewest points. For each item taken, the bot
// exhausts one of its own items and scores a point, and the player draws a card.
Steps<ActionPtr> WendbotAid(WendbotPlayer* bot);

// Walks to the nearest piece of the leading rival, and battles there. The first battle costs one item. More battles
// follow for two items each, as long as the bot can pay.
Steps<ActionPtr> WendbotBattle(WendbotPlayer* bot);
// Returns whether a resumed match was left during WendbotBattle(). Calling that function again continues the battle.
bool IsMidBattleStep(const WendbotPlayer& bot);

// Repairs an item. Costs one other item.
Steps<ActionPtr> WendbotRepair(WendbotPlayer* bot);
// Uses the special action of the bot's character. Costs one item.
Steps<ActionPtr> WendbotSpecial(WendbotPlayer* bot);

// ---- Items of the bot

std::vector<Entity*> DamagedItems(const WendbotPlayer& bot);
bool CanPay(const WendbotPlayer& bot, int items);
// Exhausts the first fresh items in the satchel.
Steps<ActionPtr> WendbotExhaust(WendbotPlayer* bot, int items);

}  // namespace ai
