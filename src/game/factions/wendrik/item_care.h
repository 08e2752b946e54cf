#pragma once

#include "engine/actions/action.h"
#include "game/enums.h"

namespace engine {
class UndoNode;
}

// How the items of a wanderer, automated or not, come to it and become fresh again.
namespace game {

class IWendrikPlayerProperties;
class WendrikPlayer;

// The item goes to where it belongs. The name of the sequence tells what the player's display shows of it.
Steps<ActionPtr> TakeItem(IWendrikPlayerProperties* player, Entity* item, const char* sequenceName);
// Tells of the achievement, if the player has an item of every type.
Steps<ActionPtr> CheckCollector(WendrikPlayer* player);

// An item that is damaged as well stays in the satchel.
Steps<ActionPtr> Refresh(IWendrikPlayerProperties* player, Entity* item);

struct RepairOptions {
  bool andUnexhaust = false;
  bool logEntry = true;
  UndoNode* undoNode = nullptr;  // takes the line of the log with it
};
// An item that is still exhausted afterwards stays in the satchel.
Steps<ActionPtr> Repair(IWendrikPlayerProperties* player, Entity* item, RepairOptions options);

// Exhausts a fresh item of that type. The step notes down which it was; there is none where it can't be taken back.
Steps<ActionPtr> SpendItem(WendrikPlayer* player, ItemTypes type, UndoNode* step);
// Refreshes what the step has spent: so many items of a type that has no track.
Steps<ActionPtr> RefundItems(WendrikPlayer* player, ItemTypes type, UndoNode* step, int count = 1);

}  // namespace game
