/*
 * Two plain data holders that both name their player by acctID, so that a score can be matched
 * with the player's platform, faction and computer level.
 */
#pragma once

#include <string>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "game/enums.h"

// Records that describe players in the analytics.
namespace game {

struct PlayerScore {
  AccountID acctID;
  int score = 0;

  RECORD(PlayerScore);
};

struct PlayerType {
  AccountID acctID;
  bool isAI = false;
  int aiLevel = 0;
  std::string clientPlatform;
  std::string clientVersion;
  Factions faction = Factions::Invalid;
  WendrikCharacters wendrikCharacter = WendrikCharacters::Unknown;

  RECORD(PlayerType);
};

}  // namespace game
