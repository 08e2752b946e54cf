#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "support/service/games.h"

namespace standin {

// The queues of players who look for a match. Each matchmaking queue is for matches with a certain number of players.
// The game service's queue, "Casual", is for players who accept any number. As soon as enough players wait, a
// turn-by-turn match starts. Its players leave all queues and get a notice. Those who are in the lobby also get a
// message.
class Queues {
 public:
  static constexpr const char* Casual = "Casual";

  Queues(Network& network, Accounts& accounts, Games& games);

  void Join(const std::string& queue, const Account& account);
  void Leave(const std::string& queue, const Account& account);
  bool Has(const std::string& queue, const Account& account);

  // If set, these are called with a player who has to wait for matchmaking, and with each player of a new match.
  // `message` is "MatchFound" as JSON text.
  std::function<void(const Account&)> onWaiting;
  std::function<void(const Account&, const std::string& message)> onFound;

 private:
  void answerMatchmaking();
  void answerCasual();
  // Returns the players who would accept a match from this queue, including those in the queue "Casual".
  std::vector<const Account*> candidates(const std::string& queue);
  void seat(std::vector<const Account*> accounts);

  Network& network;
  Accounts& accounts;
  Games& games;
  std::map<std::string, std::vector<const Account*>> waiting;
};

}  // namespace standin
