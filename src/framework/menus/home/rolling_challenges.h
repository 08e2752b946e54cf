#pragma once

#include <vector>

#include "client/match/results/achievements.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// The challenge tracker of this program. Besides the game's achievements, it has a list of challenges, of which three
// are open at a time. When a completed one has been shown, the next one opens.
class RollingChallenges final : public KavonAchievements {
 public:
  RollingChallenges();

  std::vector<const ChallengeDefinition*> OpenChallenges();
  std::vector<std::size_t> ActiveChallenges() override;

  RECORD(RollingChallenges);

 private:
  ComplexEvents InitialComplexEvents() const override;
  bool SwitchedDevices() const;
};

}  // namespace framework::menus
