/*
 * Checks that a top leaderboard query keeps to the number of entries requested: the peer answers
 * with 100 rows under one table name, the command asks for 20, and exactly 20 must be left.
 */
#include "framework/online/rankings/queries.h"

#include "foundation/util/text.h"
#include "framework/online/session_test.h"

namespace framework::online {
namespace {

struct RankingQueries : SessionTest {};

TEST_F(RankingQueries, TakeOverAsManyEntriesAsTheyHaveAskedFor) {
  object.SetTag(Finder::Tag);
  const std::vector<std::string> entries(100, R"({"username":"Ada"})");
  peer.On("GetLeaderBoardRankings", [&](const auto&, const auto&) {
    return std::vector{R"({"name":"LeaderBoardRankings","value":{"entries":{"vasko":[)" + JoinString(entries, ",") +
                       "]}}}"};
  });
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  EXPECT_EQ(Run<TopLeaderboardsCommand>(20)->Entries.size(), 20u);
}

}  // namespace
}  // namespace framework::online
