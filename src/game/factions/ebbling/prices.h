#pragma once

#include "engine/actions/action.h"
#include "game/records/game_messages.h"

namespace engine {
class UndoNode;
}

// The prices of the trading faction's services. The player sets them during the set-up, and again in each evening.
namespace game {

class EbblingCompanyPlayer;

inline constexpr int LowestServicePrice = 1;
inline constexpr int HighestServicePrice = 4;

// Returns whether `prices` is a valid answer to the question for prices. It must contain a price within the limits for
// each service. An empty answer means that the player wants to undo a step. It is valid only if the attributes of the
// question offer that.
bool AreValidPrices(const EbblingPrices& prices, const ReadOnlyAttributes* questionAttributes);

// Returns the answer that keeps the current prices, for a seat that can't choose new ones.
Value KeepPrices(const EbblingPricesRequired& question);

// Asks the player for the prices of the services, and sets them. Logs those that have changed, or all if `logAllPrices`
// is true. The player may undo the previous step instead. An invalid answer leaves the prices as they are.
Steps<ActionPtr> SetEbblingPrices(EbblingCompanyPlayer* player, bool logAllPrices);
Steps<ActionPtr> UndoSetEbblingPrices(UndoNode* node);

}  // namespace game
