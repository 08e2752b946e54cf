#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "support/service/games.h"

namespace standin {

// The queues: those of matchmaking, which are for tables of one size, and that of the game service, "Casual", for those
// who take any size. As soon as there are enough, a match begins that is played turn by turn. Those in it leave all
// queues, and are called by a notice, or at once in the lobby.
class Queues {
 public:
  static constexpr const char* Casual = "Casual";

  Queues(Network& network, Accounts& accounts, Games& games);

  void Join(const std::string& queue, const Account& account);
  void Leave(const std::string& queue, const Account& account);
  bool Has(const std::string& queue, const Account& account);

  // These hear who has to wait in a queue of matchmaking, and who is called to which match; that is a message
  // "MatchFound".
  std::function<void(const Account&)> onWaiting;
  std::function<void(const Account&, const std::string& message)> onFound;

 private:
  void answerMatchmaking();
  void answerCasual();
  // Those who would sit down at such a table.
  std::vector<const Account*> candidates(const std::string& queue);
  void seat(std::vector<const Account*> accounts);

  Network& network;
  Accounts& accounts;
  Games& games;
  std::map<std::string, std::vector<const Account*>> waiting;
};

}  // namespace standin
