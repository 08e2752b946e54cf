#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// An automated opponent draws one card a turn, its order card, whose suit steers all that it does.
namespace game {

class VornboticPlayer;

// Draws it, and crafts it at once when the supply has what it gives.
ActionPtr DrawOrderCardAndMaybeCraft(VornboticPlayer& bot);
ActionPtr DiscardOrderCard(VornboticPlayer& bot);
// Discards it and draws another one, which isn't crafted.
Steps<ActionPtr> ReplaceOrderCard(VornboticPlayer* bot);

// Takes the item of a card, which must be in the supply, and one point. It costs nothing, and the card stays where it
// is.
ActionPtr VornboticCraft(VornboticPlayer& bot, Entity& card);

}  // namespace game
