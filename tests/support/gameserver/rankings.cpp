/*
 * Answers three leaderboard requests with rows made up on the spot; no ranking is stored. Each
 * handler in KeepRankings() chooses accounts and ranks, row() turns one such pair into JSON, and
 * answerWith() wraps the rows, or sends an error for a board other than "vasko". The friends
 * handler holds the accounts by reference, so they must live as long as it can be called.
 */
#include "support/gameserver/rankings.h"

#include <algorithm>

#include "support/gameserver/game_server.h"
#include "support/service/plain.h"

namespace standin {
namespace {

constexpr int ownRank = 25, lastRank = 60;

json::object row(const Account& account, int rank) {
  return {{"accountID", account.id},
          {"username", account.Name()},
          {"rank", rank},
          {"displayRank", std::to_string(rank)},
          {"score", 1800 - 10.5 * rank},
          {"region", ""},
          {"movement", 0},
          {"attributes", json::object()}};
}

json::array ranks(const Account& asking, int from, int to) {
  json::array rows;
  // The range is cut to 1 through 60, so a view from -5 to 27 starts at 1, and a range that lies
  // wholly outside yields no rows.
  for (int rank = std::max(from, 1); rank <= std::min(to, lastRank); ++rank) {
    const Account stranger{.id = NewID(), .screenName = "Traveler " + std::to_string(rank), .friendCode = "0001"};
    rows.push_back(row(rank == ownRank ? asking : stranger, rank));
  }
  return rows;
}

std::vector<std::string> answerWith(const char* name, const char* member, const json::value& board, json::array rows) {
  if (board != "vasko") return {Envelope("LeaderBoardQueryFailed", json::object{{"Error", "No such board"}})};
  return {Envelope(name, json::object{{member, json::object{{"vasko", std::move(rows)}}}})};
}

}  // namespace

void KeepRankings(GameServer& server, Accounts& accounts) {
  server.On("GetLeaderBoardRankings", [](const Account& account, const json::value& question) {
    return answerWith("LeaderBoardRankings", "entries", Member(question, "BoardNames").at(0),
                      ranks(account, 1, NumberIn(question, "Count")));
  });
  server.On("GetUserRankingView", [](const Account& account, const json::value& question) {
    return answerWith("LeaderBoardUserRankings", "Entries", Member(question, "BoardNames").at(0),
                      ranks(account, ownRank - NumberIn(question, "Above"), ownRank + NumberIn(question, "Below")));
  });
  server.On("GetFriendRanks", [&accounts](const Account& account, const json::value& question) {
    json::array rows;
    int rank = ownRank;
    for (const json::value& id : Member(question, "Friends").as_array()) {
      const Account& each = accounts.At(std::string(id.as_string()));
      // Friends take ranks 26, 27 and so on in the order of the request. The asking user is told
      // apart by address and doesn't use up a rank: a friend, the user and another friend get 26,
      // 25 and 27.
      rows.push_back(row(each, &each == &account ? ownRank : ++rank));
    }
    return answerWith("LeaderBoardRankings", "entries", Member(question, "BoardName"), std::move(rows));
  });
}

}  // namespace standin
