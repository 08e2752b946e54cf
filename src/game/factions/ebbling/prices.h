#pragma once

#include "engine/actions/action.h"
#include "game/records/game_messages.h"

namespace engine {
class UndoNode;
}

// What the services of the trading faction cost. It says so at its set-up, and anew in each of its evenings.
namespace game {

class EbblingCompanyPlayer;

inline constexpr int LowestServicePrice = 1;
inline constexpr int HighestServicePrice = 4;

// Whether these answer the question for prices: one within the limits for each service; or none at all, which means to
// take back a step, where the attributes of the question offer that.
bool AreValidPrices(const EbblingPrices& prices, const ReadOnlyAttributes* questionAttributes);

// The answer of a seat that has no opinion: the prices stay as they are.
Value KeepPrices(const EbblingPricesRequired& question);

// Asks for the prices and sets them; the log tells those that have changed, and at the set-up all. The player may take
// back the step before instead. After an answer that is no use, the prices stay.
Steps<ActionPtr> SetEbblingPrices(EbblingCompanyPlayer* player, bool logAllPrices);
Steps<ActionPtr> UndoSetEbblingPrices(UndoNode* node);

}  // namespace game
