#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "foundation/commands/failable.h"
#include "framework/online/rankings/leader_board.h"

// What the game server is asked about its leaderboard.
namespace framework::online {

struct GetLeaderBoardRankings final : Object {
  std::vector<std::string> boardNames;
  int count = 0;

  DESCRIBED(GetLeaderBoardRankings);
};

// The rows around the user. LeaderBoardUserRankings answers it.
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

// An answer doesn't tell which question it is for, so these are run one after another. A server that isn't there, that
// doesn't know the board or is silent for too long counts as a failure.
class LeaderboardQuery : public IFailable {
 public:
  std::vector<LeaderBoardEntry> Entries;

  ErrorInfo Status() const final { return status; }

 protected:
  // Takes over as many entries as were asked for.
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

// The user among their friends.
class FriendLeaderboardsCommand final : public LeaderboardQuery {
 public:
  explicit FriendLeaderboardsCommand(AccountID userAccountID) : userAccountID(userAccountID) {}

 private:
  Steps<Wait> execute() override;
  const AccountID userAccountID;
};

}  // namespace framework::online
