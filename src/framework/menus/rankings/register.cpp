/*
 * Registers the ranking menu, the leaderboard and the points toast as scene components, in one
 * call.
 */
#include "framework/menus/rankings/points_toast.h"
#include "framework/menus/rankings/rankings.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterRankingDialogs() {
  components::Register<RankingsMenu, LeaderboardDialogRenderer, TolvanePointsToastRenderer>();
}

}  // namespace framework::menus
