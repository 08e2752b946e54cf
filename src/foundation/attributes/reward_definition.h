#pragma once

#include <optional>
#include <string>

#include "foundation/json/class_info.h"

namespace foundation {

// A reward, for example for a completed achievement. Its class says which kind of reward it is.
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
