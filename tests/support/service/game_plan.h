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
  // Whether the player knows of the game and is about to join it. Such a player gets no notice that the game was found
  // or that it is their turn, until they have joined.
  bool isOnTheWay = true;

  json::value ToJson() const;
};

// What the players have agreed on before a game starts.
struct GamePlan {
  std::vector<Player> players;
  int computers = 0;  // computer players that `options` doesn't describe get a random faction
  std::string matchType = "Live";
  Texts options;  // "ChosenMap", "Timers", "AIPlayerMetadata.0" and so on
  std::string name = "A Game";
  std::string id = NewID();

  bool Has(const Account& account) const;
  bool IsLive() const { return matchType == "Live"; }
  bool IsByMail() const;
  // Returns `options` and those that the service adds.
  Texts AllOptions() const;
  json::value PlayersToJson() const;
  // Returns the settings with which the rules start the match.
  std::shared_ptr<game::KavonMatchInitData> Settings() const;
};

}  // namespace standin
