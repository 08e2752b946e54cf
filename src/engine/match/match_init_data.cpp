/*
 * Lists the members of the match settings for JSON and implements copying, lookup and log texts.
 * `randomSeed` and `deviceUniqueIdentifier` are missing from the list of MatchInitData, so they
 * don't travel with the described data.
 */
#include "engine/match/match_init_data.h"

#include <fmt/format.h>

#include "engine/match/save_data.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace engine {

// clang-format off
DESCRIBE(PlayerMatchInitData, void,
         MEMBER(name, "name"),
         MEMBER(isHuman, "isHuman"),
         MEMBER(aiLevel, "aiLevel"),
         MEMBER(metadata, "metadata"),
         MEMBER(accountID, "accountID"))

DESCRIBE(MatchInitData, void,
         MEMBER(gameID, "gameID"),
         MEMBER(currentTurnPlayer, "currentTurnPlayer"),
         MEMBER(options, "options"),
         MEMBER(players, "players"),
         MEMBER(gameState, "gameState"),
         MEMBER(createdAt, "createdAt"),
         MEMBER(saveData, "saveData"))
// clang-format on

std::string PlayerMatchInitData::ToString() const {
  return fmt::format("PlayerMatchInitData({}, {}, {}, {})", accountID.ToString(), name, TrueOrFalse(isHuman), aiLevel);
}

// Clone() uses this constructor too, so it doesn't return a full duplicate either. A member that
// is added to the class keeps its default value in copies unless it is also copied here.
MatchInitData::MatchInitData(const MatchInitData& other)
    : options(other.options), deviceUniqueIdentifier(other.deviceUniqueIdentifier) {
  // The players are held by shared pointers, so copying the vector would let both matches change
  // the same players.
  for (const auto& player : other.players) players.push_back(player->Clone());
}

std::string MatchInitData::ValueForOption(std::string_view key, std::string_view defaultValue) const {
  const std::string* value = options.Find(key);
  // An option that is present but empty returns the empty text, not the default.
  return value ? *value : std::string(defaultValue);
}

std::vector<AccountID> MatchInitData::GetAccountIDs(bool human) const {
  std::vector<AccountID> accounts;
  for (const auto& player : players) {
    if (player->isHuman == human) accounts.push_back(player->accountID);
  }
  return accounts;
}

std::string MatchInitData::ToString() const {
  return fmt::format("[MatchInitData {} players:{} resuming:{}]", gameID.ToString(), players.size(),
                     TrueOrFalse(gameState != nullptr));
}

}  // namespace engine
