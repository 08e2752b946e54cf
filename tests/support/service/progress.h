#pragma once

#include <map>
#include <set>
#include <string>

#include "support/service/accounts.h"

// Services that keep what players have achieved.
namespace standin {

// Adds up the events that clients post, and ranks the sums. Clients post "install" at each sign-in, but it counts only
// once for each account.
class Scoreboard {
 public:
  Scoreboard(Network& network, Accounts& accounts);

  std::map<std::string, int> scores;  // by the account's id

 private:
  TestAnswer table(const TestRequest& request) const;

  Accounts& accounts;
  std::set<std::string> installed;  // the accounts' ids
};

// Adds up what clients report of their challenges.
class Challenges {
 public:
  Challenges(Network& network, Accounts& accounts);

  struct Record {
    std::map<int, int> progress;  // by the challenge's id
    int level = 0;
  };
  std::map<std::string, Record> records;  // by the account's id
};

}  // namespace standin
