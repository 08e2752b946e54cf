#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/hosted_game.h"

namespace standin {

// The game service: the requests about running games, and the socket through which they are played.
class Games {
 public:
  Games(Network& network, Accounts& accounts, Notifications& notifications);

  // Starts a match:
  //
  //   games.Start({.players = {{&ada, {{"Faction", "OstrelBryx"}}}, {&bob}}, .computers = 1, .matchType = "Casual"});
  HostedGame& Start(GamePlan plan);
  // Friends are told of it by their notices.
  HostedGame& StartAmongFriends(const Account& host, const std::vector<std::string>& friends, int computers,
                                Texts options);

  // By its id, or that of its session; or none.
  HostedGame* Find(std::string_view id);
  const std::vector<std::unique_ptr<HostedGame>>& All() const { return games; }

  // Whether no computer player is thinking. Their thoughts end with the loop, so wait for this before one ends.
  bool AtRest() const;
  void Step();

  // Of the matches from now on; 0 leaves them to chance.
  int seed = 1;
  // Of those too. With less they are over sooner.
  int scoreToWin = 30;

 private:
  void answerRequests();
  void hear(const PeerPtr& peer, const std::string& frame);
  void join(const PeerPtr& peer, const json::value& request);
  // The game that the query names. Refuses a caller who has no part in it.
  HostedGame& gameOf(const TestRequest& request, std::string_view key);

  Network& network;
  Accounts& accounts;
  Notifications& notifications;
  std::vector<std::unique_ptr<HostedGame>> games;
};

}  // namespace standin
