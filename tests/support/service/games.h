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
  // Starts a game with friends, given by their ids. They learn of it from a notice.
  HostedGame& StartAmongFriends(const Account& host, const std::vector<std::string>& friends, int computers,
                                Texts options);

  // Returns the game with this id or session id, or nullptr.
  HostedGame* Find(std::string_view id);
  const std::vector<std::unique_ptr<HostedGame>>& All() const { return games; }

  // Returns whether no computer player is thinking. The main loop runs their thinking, and ends it when the loop itself
  // ends. So wait for this before you end a loop.
  bool AtRest() const;
  void Step();

  // The seed of matches started from now on. With 0, each gets a random one.
  int seed = 1;
  // How many points win a match started from now on. With fewer, matches end sooner.
  int scoreToWin = 30;

 private:
  void answerRequests();
  void hear(const PeerPtr& peer, const std::string& frame);
  void join(const PeerPtr& peer, const json::value& request);
  // Returns the game whose id is in the query under `key`. Throws a Refusal if the caller doesn't play in it.
  HostedGame& gameOf(const TestRequest& request, std::string_view key);

  Network& network;
  Accounts& accounts;
  Notifications& notifications;
  std::vector<std::unique_ptr<HostedGame>> games;
};

}  // namespace standin
