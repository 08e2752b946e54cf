#pragma once

#include <string>
#include <vector>

#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/online.h"

namespace framework::online {

struct LeaderBoardEntry {
  AccountID accountID;
  std::string username;
  int rank = 0;
  std::string displayRank;
  double score = 0;
  std::string region;
  int movement = 0;  // how many ranks the player has climbed
  OrderedMap<std::string, std::string> attributes;

  RECORD(LeaderBoardEntry);
};

struct LeaderBoardRankings final : NetworkMessageEvent {
  // The rows of each leaderboard, by its name.
  OrderedMap<std::string, std::vector<LeaderBoardEntry>> entries;

  DESCRIBED(LeaderBoardRankings);
};

}  // namespace framework::online
