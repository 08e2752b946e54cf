/*
 * Three commands read one leaderboard of the game server. Each builds its own request and passes
 * it to the shared ask(), which sends it, waits for the answer and copies the board's rows to
 * Entries. Status() stays a failure from the start of ask() until those rows are stored, so
 * Entries should be read only after success.
 */
#include "framework/online/rankings/queries.h"

#include <algorithm>
#include <memory>

#include "client/online/session/session_commands.h"
#include "client/online/social/platform_provider.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/online/line/game_server.h"

namespace framework::online {
namespace {

constexpr char board[] = "vasko";
constexpr double patience = 30;  // in seconds

}  // namespace

// clang-format off
DESCRIBE_AS(ClassKind::Message, GetLeaderBoardRankings, void,
            MEMBER(boardNames, "BoardNames"),
            MEMBER(count, "Count"))
DESCRIBE_AS(ClassKind::Message, GetUserRankingView, void,
            MEMBER(boardNames, "BoardNames"),
            MEMBER(above, "Above"),
            MEMBER(below, "Below"))
DESCRIBE_AS(ClassKind::Message, GetFriendRanks, void,
            MEMBER(boardName, "BoardName"),
            MEMBER(friends, "Friends"))
DESCRIBE(LeaderBoardUserRankings, NetworkMessageEvent,
         MEMBER(entries, "Entries"))
DESCRIBE(LeaderBoardQueryFailed, NetworkMessageEvent,
         MEMBER(error, "Error"))
// clang-format on

template <class Answer>
Steps<Wait> LeaderboardQuery::ask(ObjectPtr question, std::size_t most) {
  constexpr int failed = -1;
  // Set before the first possible exit, so that each early co_return below leaves a failure. Only
  // the last line clears it.
  status = failed;
  auto* hub = Finder::TryFind<GameServer>();
  if (!hub || !hub->Initialized()) co_return;
  const auto asking = std::make_shared<WriteToSessionAndAwaitResponse<Answer, LeaderBoardQueryFailed>>(*hub, question);
  co_yield asking | InterruptAfter(patience);
  // A missing response and an answer without this board both give nullptr, and so end as the same
  // failure.
  const auto* entries = asking->Response ? asking->Response->entries.Find(board) : nullptr;
  if (!entries) co_return;
  // The server may send fewer or more rows than requested. With `most` = 10, 4 rows are copied
  // whole, and of 25 only the first 10.
  Entries.assign(entries->begin(), entries->begin() + std::min(entries->size(), most));
  status = {};
}

Steps<Wait> TopLeaderboardsCommand::execute() {
  const auto question = std::make_shared<GetLeaderBoardRankings>();
  question->boardNames = {board};
  question->count = userCount;
  co_yield Each(ask<LeaderBoardRankings>(question, userCount));
}

Steps<Wait> UserLeaderboardsCommand::execute() {
  const auto question = std::make_shared<GetUserRankingView>();
  question->boardNames = {board};
  question->above = top;
  question->below = bottom;
  // The 1 is the user's own row between the others: 2 above and 3 below make at most 6 rows.
  co_yield Each(ask<LeaderBoardUserRankings>(question, top + 1 + bottom));
}

Steps<Wait> FriendLeaderboardsCommand::execute() {
  const auto question = std::make_shared<GetFriendRanks>();
  question->boardName = board;
  // Friends for whom AccountIDOf() yields no account are left out of the request.
  for (const RosterEntryPtr& entry : PlatformProvider::Find().Friends.All())
    if (const AccountID account = AccountIDOf(entry->accountID)) question->friends.push_back(account);
  // Has to come before ask(), because the size of this list is also the limit for the rows: 4
  // friends and the user make 5.
  question->friends.push_back(userAccountID);
  co_yield Each(ask<LeaderBoardRankings>(question, question->friends.size()));
  // Orders the rows by ascending rank. Rows with equal ranks keep the order of the answer.
  std::ranges::stable_sort(Entries, {}, &LeaderBoardEntry::rank);
}

}  // namespace framework::online
