/*
 * Describes the members of rewards under their JSON names and formats a reward as text.
 */
#include "foundation/attributes/reward_definition.h"

#include <fmt/format.h>

#include "foundation/json/json.h"

namespace foundation {

DESCRIBE_AS(ClassKind::Hinted, RewardDefinition, void, MEMBER(rewardType, "rewardType"),
            MEMBER(rewardAmount, "rewardAmount"), MEMBER(flavor, "flavor"))
DESCRIBE(NoReward, RewardDefinition)

std::string RewardDefinition::ToString() const {
  // An absent type or flavor is printed as empty text, not as an error.
  return fmt::format("[RewardDefinition] Type {}, RewardType {}, Amount {}, Flavor {}", Class().name,
                     rewardType.value_or(""), rewardAmount, flavor.value_or(""));
}

}  // namespace foundation
