/*
 * Registers the answers to leaderboard queries, including the failure, but not the requests.
 */
#include "framework/online/rankings/queries.h"
#include "platform/scene/components.h"

namespace framework::online {

void RegisterRankings() { classes::Register<LeaderBoardQueryFailed, LeaderBoardRankings, LeaderBoardUserRankings>(); }

}  // namespace framework::online
