/*
 * Derives the level from fixed thresholds of completed challenges.
 */
#include "client/shell/achievements/levels.h"

#include <algorithm>
#include <array>

namespace client::shell {

float PlayerLevel::Fill() const {
  return challengesRequired == 0 ? 1 : static_cast<float>(challengesCompleted) / static_cast<float>(challengesRequired);
}

PlayerLevel LevelFor(int completedChallenges) {
  static constexpr std::array thresholds{0, 2, 5, 9, 15, 23, 33, 45, 60, 78, 100};
  // Finds the first threshold above the count, which must not be negative. For 7 that is 9, at
  // index 3: level 3, with 2 of 4 challenges done.
  const auto next = std::ranges::upper_bound(thresholds, completedChallenges);
  const int reached = *(next - 1);
  return {.level = static_cast<int>(next - thresholds.begin()),
          .challengesCompleted = completedChallenges - reached,
          .challengesRequired = next == thresholds.end() ? 0 : *next - reached};
}

}  // namespace client::shell
