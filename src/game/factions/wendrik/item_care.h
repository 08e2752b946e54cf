#pragma once

#include "engine/actions/action.h"
#include "game/enums.h"

namespace engine {
class UndoNode;
}

// How a wanderer gains, exhausts, refreshes and repairs its items.
namespace game {

class IWendrikPlayerProperties;
class WendrikPlayer;

// Moves the item to the area of the player where it belongs. `sequenceName` determines which effect the player's
// display shows.
Steps<ActionPtr> TakeItem(IWendrikPlayerProperties* player, Entity* item, const char* sequenceName);
// Reports an achievement if the player has an item of every type.
Steps<ActionPtr> CheckCollector(WendrikPlayer* player);

// Makes an exhausted item usable again and moves it to where it belongs. An item that is also damaged stays in the
// satchel.
Steps<ActionPtr> Refresh(IWendrikPlayerProperties* player, Entity* item);

struct RepairOptions {
  bool andUnexhaust = false;
  bool logEntry = true;
  UndoNode* undoNode = nullptr;  // the step that the log entry belongs to
};
// Repairs an item and moves it to the area that GetItemHome() returns. An item that is still exhausted stays in the
// satchel.
Steps<ActionPtr> Repair(IWendrikPlayerProperties* player, Entity* item, RepairOptions options);

// Exhausts a fresh item of that type, and records on the undo node `step` which one it was. `step` is null if this
// can't be undone.
Steps<ActionPtr> SpendItem(WendrikPlayer* player, ItemTypes type, UndoNode* step);
// Undoes SpendItem(): makes the items usable again that were recorded on `step`. Older saves don't contain this record.
// For them, `count` exhausted items of `type` are chosen instead.
//
// The items stay in the satchel. So don't call this for tea pots, coins and sacks, which belong on a track when they
// are usable.
Steps<ActionPtr> RefundItems(WendrikPlayer* player, ItemTypes type, UndoNode* step, int count = 1);

}  // namespace game
