/*
 * Covers the way of a scoreboard event from the preferences to the server, and the fetching of
 * tables. RecordScoreboardEvent adds to a stored count, and FlushScoreboardEvents, or a record
 * with its flush flag set, posts the stored events one at a time and takes off those that are
 * settled. The fetch tests compare the addresses built from a ScoreboardQuery and check how a
 * table is put together from several answers.
 */
#include "client/online/web/scoreboard.h"

#include <algorithm>
#include <functional>

#include "client/online/platform_client_test.h"
#include "client/online/web/scoreboard_events.h"

namespace client::online {
namespace {

class ScoreboardTest : public PlatformClientTest {
 protected:
  ScoreboardTest() { server.Answer(path, TestAnswer{}); }

  // Returns without waiting, so that a test can let commands overlap; Finish waits for the one
  // whose handle it gets.
  RoutineHandle Record(std::string event, int delta, bool flush = false) {
    return CommandExecutor::Get().Execute(
        std::make_shared<RecordScoreboardEvent>(std::move(event), delta, "bob", base, "kavon", flush));
  }
  void Flush() { Run<FlushScoreboardEvents>("bob", base, "kavon"); }
  // The stored JSON maps an event to its deltas and each delta to a count: two matches worth 3 are
  // {"match":{"3":2}}. "none" means never written, "{}" means that all has been posted.
  std::string Recorded() const { return device->preferences.Get<std::string>("Scoreboard#bob").value_or("none"); }

  const std::string path = "/scoreboard/v1/scores";
  const std::string post = "POST " + path + "?product=kavon&event=";
  // Not const, because a test points it at a dead address.
  std::string base = server.Address("");
};

TEST_F(ScoreboardTest, EventsWaitForATokenAndAreThenPostedOneByOne) {
  Record("match", 3);
  Record("install", 100);
  // Nobody is signed in, so this flush posts nothing and must leave the counts alone.
  Finish(Record("match", 3, /*flush=*/true));
  EXPECT_EQ(Recorded(), R"({"match":{"3":2},"install":{"100":1}})");

  SignIn();
  Flush();
  // A count of 2 becomes two requests, and events go out in the order in which they were first
  // recorded.
  EXPECT_THAT(Requests(), ElementsAre(post + "match&delta=3", post + "match&delta=3", post + "install&delta=100"));
  EXPECT_THAT(server.Requests().at(0).headers.Find("kvl_platform_token"), testing::Pointee(bobsTokenText));
  EXPECT_EQ(Recorded(), "{}");
}

TEST_F(ScoreboardTest, AnEventStaysWhereAnotherTryMayDoBetter) {
  SignIn();
  // The server answers with the status named by the delta, the last number in the address:
  // "delta=429" gets 429.
  server.Answer(path, [](const TestRequest& request) {
    return TestAnswer{.status = std::stoi(request.target.substr(request.target.rfind('=') + 1))};
  });
  for (const int status : {200, 400, 401, 403, 408, 429, 500, 503}) Record("answer", status);
  Flush();
  // 200 is done, and 400 is dropped because the same request would be refused again. The others
  // may succeed later, so they stay.
  const std::string left = R"({"answer":{"401":1,"403":1,"408":1,"429":1,"500":1,"503":1}})";
  EXPECT_EQ(Recorded(), left);
  TakeComplaints();

  base = deadAddress;
  Flush();
  SetNetwork(Reachability::None);
  Flush();
  EXPECT_EQ(Recorded(), left);
}

TEST_F(ScoreboardTest, WhatIsRecordedDuringAFlushIsNeitherLostNorPostedTwice) {
  SignIn();
  const RoutineHandle flushing = Record("match", 3, /*flush=*/true);
  // Comes while the first event is being posted. The flush may take off only the one it has
  // posted, not the whole entry.
  Record("match", 3);
  Finish(flushing);
  EXPECT_EQ(Recorded(), R"({"match":{"3":1}})");

  Record("match", 3, /*flush=*/true);
  Finish(Record("match", 3, /*flush=*/true));
  // One was posted above. The one left over and the two recorded here make three more, although
  // two flushes overlap.
  EXPECT_EQ(Requests().size(), 4);
  EXPECT_EQ(Recorded(), "{}");
}

TEST_F(ScoreboardTest, AFlushEarnsTheNextUserNothing) {
  SignIn();
  Record("match", 3);
  const RoutineHandle flushing = Record("match", 3, /*flush=*/true);
  // One event is on its way when the user changes. The other must stay stored under "bob" and not
  // go out with the new user's token.
  SignIn(adaID);
  Finish(flushing);
  EXPECT_EQ(Recorded(), R"({"match":{"3":1}})");
}

TEST_F(ScoreboardTest, ATableIsFetchedByItsQueryAndWhatIsNoTableFails) {
  SignIn();
  server.Answer(path, {.body = R"({"game":"all","scores":[{"screenname":"Bob","score":7,"rank":1},{}]})"});
  const auto global = Run<FetchScoreboard>(ScoreboardQuery{.url = base, .number = 10});
  ASSERT_TRUE(global->Status().Succeeded());
  EXPECT_EQ(global->Scoreboard()->scores.at(0).ToString(), "ScoreboardEntry(screenname: Bob score: 7 rank: 1)");
  // Tables are fetched without a token, even when someone is signed in.
  EXPECT_FALSE(server.Requests().at(0).headers.Find("kvl_platform_token"));

  // The status is 200 here, so it is the unreadable body that makes the fetch fail.
  server.Answer("/scoreboard/v1/kavon/scores", {.body = "<html>"});
  const auto own = Run<FetchScoreboard>(
      ScoreboardQuery{base, "kavon", 2, 6, AccountID(bobID), std::vector{AccountID(adaID), AccountID(bobID)}});
  EXPECT_TRUE(own->Status().Failed() && !own->Scoreboard());
  EXPECT_THAT(
      Requests(),
      ElementsAre("GET " + path + "?top=0&n=10",
                  fmt::format("GET /scoreboard/v1/kavon/scores?top=2&n=6&relative={0}&friends={1},{0}", bobID, adaID)));
  EXPECT_TRUE(Run<FetchScoreboard>(ScoreboardQuery{.url = deadAddress})->Status().Failed());
}

TEST_F(ScoreboardTest, ATableOfMoreFriendsThanAnAddressHoldsIsPutTogether) {
  std::vector<AccountID> friends;
  for (int i = 0; i < 250; ++i) friends.emplace_back(fmt::format("00000000-0000-0000-0000-{:012}", i));
  // 97 and 250 have no common factor, so the scores are 0 to 249, each once, and the highest are
  // scattered over the friends.
  const auto scoreOf = [](std::size_t place) { return static_cast<int>(place * 97 % 250); };
  server.Answer(path, [&](const TestRequest& request) {
    std::vector<int> scores;
    // Only friends named in the address are ranked, as 250 ids of 36 characters can't fit into one
    // address of under 4000.
    for (std::size_t i = 0; i < friends.size(); ++i)
      if (request.target.find(friends[i].ToString()) != std::string::npos) scores.push_back(scoreOf(i));
    std::ranges::sort(scores, std::greater());
    std::string rows;
    // Each part answers with its own best four, ranked from 1, since all of the top places could
    // lie in one part.
    for (int rank = 1; rank <= 4; ++rank)
      rows += fmt::format(R"({}{{"screenname":"Bob","score":{},"rank":{}}})", rank > 1 ? "," : "", scores.at(rank - 1),
                          rank);
    return TestAnswer{.body = R"({"game":"all","scores":[)" + rows + "]}"};
  });
  const auto table = Run<FetchScoreboard>(ScoreboardQuery{.url = base, .top = 1, .number = 3, .friends = friends});
  ASSERT_TRUE(table->Status().Succeeded());
  std::vector<std::pair<int, int>> rows;
  for (const ScoreboardEntry& entry : table->Scoreboard()->scores) rows.emplace_back(entry.rank, entry.score);
  // The best are 249, 248, 247 and 246. A top of 1 skips the first, and the ranks are counted anew
  // over the whole table.
  EXPECT_THAT(rows, ElementsAre(std::pair(2, 248), std::pair(3, 247), std::pair(4, 246)));
  for (const std::string& request : Requests()) EXPECT_LT(request.size(), 4000u);
}

}  // namespace
}  // namespace client::online
