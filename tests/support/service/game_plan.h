#pragma once

#include <memory>
#include <string>
#include <vector>

#include "support/service/accounts.h"

namespace game {
class KavonMatchInitData;
}

namespace standin {

struct Player {
  const Account* account;
  Texts metadata;  // "Faction", "AllowedRandomFactions", "AdvancedMode"
  // Has been told of the game, and gets no notices of it before having been there.
  bool isOnTheWay = true;

  json::value ToJson() const;
};

// A game as the lobby agrees on it.
struct GamePlan {
  std::vector<Player> players;
  int computers = 0;  // those that the options don't describe get a faction by chance
  std::string matchType = "Live";
  Texts options;  // "ChosenMap", "Timers", "AIPlayerMetadata.0" and so on
  std::string name = "A Game";
  std::string id = NewID();

  bool Has(const Account& account) const;
  bool IsLive() const { return matchType == "Live"; }
  bool IsByMail() const;
  // With those that the service adds.
  Texts AllOptions() const;
  json::value PlayersToJson() const;
  // What the rules start from.
  std::shared_ptr<game::KavonMatchInitData> Settings() const;
};

}  // namespace standin
