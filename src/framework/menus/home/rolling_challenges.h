#pragma once

#include <vector>

#include "client/match/results/achievements.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// The tracker of this program: the game's, and beside its achievements a list of challenges of which three are open at
// a time. When one is done and has been shown, the next one moves up.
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
