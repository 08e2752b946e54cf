#pragma once

#include "ai/ai.h"
#include "game/records/game_messages.h"

namespace ai {

class EbblingCompanyAIProfile;

// What the computer asks for the services of the trading faction. It goes by what was bought in the last two rounds,
// which the rules note down on the seat.
namespace EbblingPricing {

// The same for all services: the more were sold, the higher.
int BaseServicePrice(const EbblingCompanyAIProfile& profile);

// What it adds for one of them: by whether that has sold more or less than its share, and by what it has to offer.
int ServiceDependentPriceTweak(EbblingCompanyAIProfile& profile, EbblingService service);

// Both together, within the limits. At the lower levels chance may move each by one.
EbblingPrices ChoosePrices(EbblingCompanyAIProfile& profile);

}  // namespace EbblingPricing
}  // namespace ai
