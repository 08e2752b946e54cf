#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// An automated opponent draws one card each turn, its order card. The suit of this card determines much of what the
// opponent does.
namespace game {

class VornboticPlayer;

// Draws the order card, and crafts it at once if it gives an item that is in the supply.
ActionPtr DrawOrderCardAndMaybeCraft(VornboticPlayer& bot);
ActionPtr DiscardOrderCard(VornboticPlayer& bot);
// Discards the order card and draws another one, which isn't crafted.
Steps<ActionPtr> ReplaceOrderCard(VornboticPlayer* bot);

// Gives `bot` the item that `card` provides, and one point. The item must be in the supply. This costs nothing, and the
// card stays where it is.
ActionPtr VornboticCraft(VornboticPlayer& bot, Entity& card);

}  // namespace game
