#include "framework/online/rankings/leader_board.h"

#include "foundation/json/json.h"

namespace framework::online {

// clang-format off
DESCRIBE_RECORD(LeaderBoardEntry, void,
                MEMBER(accountID, "accountID"),
                MEMBER(username, "username"),
                MEMBER(rank, "rank"),
                MEMBER(displayRank, "displayRank"),
                MEMBER(score, "score"),
                MEMBER(region, "region"),
                MEMBER(movement, "movement"),
                MEMBER(attributes, "attributes"))
// clang-format on
DESCRIBE(LeaderBoardRankings, NetworkMessageEvent, MEMBER(entries, "entries"))

}  // namespace framework::online
