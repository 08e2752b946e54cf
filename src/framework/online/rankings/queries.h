#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "foundation/commands/failable.h"
#include "framework/online/rankings/leader_board.h"

// Requests to the game server about its leaderboard.
namespace framework::online {

struct GetLeaderBoardRankings final : Object {
  std::vector<std::string> boardNames;
  int count = 0;

  DESCRIBED(GetLeaderBoardRankings);
};

// Requests the rows around the user. The server answers with LeaderBoardUserRankings.
struct GetUserRankingView final : Object {
  std::vector<std::string> boardNames;
  int above = 0, below = 0;

  DESCRIBED(GetUserRankingView);
};

struct GetFriendRanks final : Object {
  std::string boardName;
  std::vector<AccountID> friends;

  DESCRIBED(GetFriendRanks);
};

struct LeaderBoardUserRankings final : NetworkMessageEvent {
  OrderedMap<std::string, std::vector<LeaderBoardEntry>> entries;

  DESCRIBED(LeaderBoardUserRankings);
};

struct LeaderBoardQueryFailed final : NetworkMessageEvent {
  std::string error;

  DESCRIBED(LeaderBoardQueryFailed);
};

// Requests rows of the leaderboard. Only one query may run at a time, because an answer doesn't say which one it is
// for. A query fails if there is no session, or if the server doesn't know the board or is silent for too long.
class LeaderboardQuery : public IFailable {
 public:
  std::vector<LeaderBoardEntry> Entries;

  ErrorInfo Status() const final { return status; }

 protected:
  // Sends the question, and stores at most `most` rows of the answer.
  template <class Answer>
  Steps<Wait> ask(ObjectPtr question, std::size_t most);

 private:
  ErrorInfo status;
};

class TopLeaderboardsCommand final : public LeaderboardQuery {
 public:
  explicit TopLeaderboardsCommand(int userCount) : userCount(userCount) {}

 private:
  Steps<Wait> execute() override;
  const int userCount;
};

class UserLeaderboardsCommand final : public LeaderboardQuery {
 public:
  UserLeaderboardsCommand(int top, int bottom) : top(top), bottom(bottom) {}

 private:
  Steps<Wait> execute() override;
  const int top, bottom;
};

// Requests the ranks of the user and their friends.
class FriendLeaderboardsCommand final : public LeaderboardQuery {
 public:
  explicit FriendLeaderboardsCommand(AccountID userAccountID) : userAccountID(userAccountID) {}

 private:
  Steps<Wait> execute() override;
  const AccountID userAccountID;
};

}  // namespace framework::online
