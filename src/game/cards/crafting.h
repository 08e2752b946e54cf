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

// Creates the log line of a craft for a faction that has its own texts. `kind` is "Craft.Item", "Craft.Item.NoPoints",
// "Craft.Persistent" or "Favor.Craft".
using CraftLogGenerator = std::function<KavonGameLog(std::string_view kind)>;

// The player crafts a card of the hand. CanCardBeCrafted() must be true for this card. First, the pieces that the card
// costs are exhausted. (The trading faction doesn't exhaust pieces. It has to pay with funds before this is called.)
// What happens then depends on the card:
// - A persistent card stays with the player.
// - An item card is traded for an item and points.
// - A favor card removes all enemy pieces but pawns from the clearings of its suit.
//
// `undo` records what UndoCraft() needs. A favor can't be undone, and neither can any step before it.
ActionPtr Craft(KavonPlayerEntity& player, Entity& card, UndoNode& undo, CraftLogGenerator logGenerator = {});

// Returns the card that the player may want to craft after `card`. This is the card that gives the most points, among
// the other cards of the hand that can be crafted with at most `sparePieces` pieces. Returns nullptr if there is none.
// The caller should pay for `card` with pieces that aren't needed for the returned card.
Entity* BestOtherCard(KavonPlayerEntity& player, const Entity& card, std::size_t sparePieces);

// Continues the favor card that the player was crafting when the match was left. Nothing is paid again, and pieces are
// removed only from the remaining clearings. Does nothing if there is no such card.
ActionPtr ResumeFavorCraft(KavonPlayerEntity& player);

// Undoes the craft that is recorded on `node`. It must be the turn of the player who crafted.
Steps<ActionPtr> UndoCraft(UndoNode* node);

// Returns the sequence that shows a craft. If `place` isn't null, the card and its item appear to come from there.
SequenceHelper CraftSequence(KavonPlayerEntity& player, const Entity& card, const Entity* place);

}  // namespace game
