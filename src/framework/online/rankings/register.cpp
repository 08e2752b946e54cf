#include "framework/online/rankings/queries.h"

namespace framework::online {

void RegisterRankings() { classes::Register<LeaderBoardQueryFailed, LeaderBoardRankings, LeaderBoardUserRankings>(); }

}  // namespace framework::online
