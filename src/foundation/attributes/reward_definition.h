#pragma once

#include <optional>
#include <string>

#include "foundation/json/class_info.h"

namespace foundation {

// What comes with a completed achievement. Which kind of reward it is, its class says.
class RewardDefinition : public Object {
 public:
  std::optional<std::string> rewardType;
  int rewardAmount = 0;
  std::optional<std::string> flavor;

  std::string ToString() const override;
  DESCRIBED(RewardDefinition);

 protected:
  RewardDefinition() = default;
};

class NoReward : public RewardDefinition {
 public:
  DESCRIBED(NoReward);
};

}  // namespace foundation
