#pragma once

#include "ai/ai.h"
#include "game/records/game_messages.h"

namespace ai {

class EbblingCompanyAIProfile;

// The prices of the trading faction's services when a computer plays it. They depend on the sales of the last two
// rounds, which the rules record on the player.
namespace EbblingPricing {

// Returns the price that all services start from. It rises with the number of services that were sold lately, and with
// the player's capital.
int BaseServicePrice(const EbblingCompanyAIProfile& profile);

// Returns what to add to the base price for one service. The result is higher if buyers have often chosen this service
// lately, and if the service is useful to them now. It may be negative.
int ServiceDependentPriceTweak(EbblingCompanyAIProfile& profile, EbblingService service);

// Returns the price of each service: BaseServicePrice() plus ServiceDependentPriceTweak(), but within the range that
// the rules allow. At the lower levels, chance may change each price by one.
EbblingPrices ChoosePrices(EbblingCompanyAIProfile& profile);

}  // namespace EbblingPricing
}  // namespace ai
