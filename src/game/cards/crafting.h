#pragma once

#include <cstddef>
#include <functional>
#include <string_view>

#include "engine/actions/action.h"
#include "game/game.h"

namespace engine {
class SequenceHelper;
class UndoNode;
}  // namespace engine

namespace game {

class KavonGameLog;
class KavonPlayerEntity;

// Begins the line of the log for a faction that words its crafts itself. The kind is "Craft.Item", "Craft.Persistent"
// or "Favor.Craft".
using CraftLogGenerator = std::function<KavonGameLog(std::string_view kind)>;

// The player crafts a card of the hand, which must be one that CanCardBeCrafted(): exhausts the pieces that it costs,
// and then keeps the card, trades it for an item and points, or has its favour clear the clearings of a suit. The undo
// node learns what UndoCraft() has to know; a favour makes all steps final instead.
ActionPtr Craft(KavonPlayerEntity& player, Entity& card, UndoNode& undo, CraftLogGenerator logGenerator = {});

// The other card of the hand that scores most, of those that could be crafted with so many pieces; or none. Where any
// pieces would pay for a card, those are spared that this one needs.
Entity* BestOtherCard(KavonPlayerEntity& player, const Entity& card, std::size_t sparePieces);

// Goes on with the favour that the player was crafting when the match was left: nothing is paid again, and only the
// clearings that are left are cleared. Does nothing when there is none.
ActionPtr ResumeFavorCraft(KavonPlayerEntity& player);

// Takes back the craft of the current player that is noted down on the node.
Steps<ActionPtr> UndoCraft(UndoNode* node);

// The sequence that shows a craft: the card and its item seem to come from that place, if there is one.
SequenceHelper CraftSequence(KavonPlayerEntity& player, const Entity& card, const Entity* place);

}  // namespace game
