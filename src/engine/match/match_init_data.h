#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/entropy.h"

namespace foundation {
struct SerializedGameState;
}

namespace engine {

struct SaveData;

// A player of a match that is about to start.
class PlayerMatchInitData : public Object {
 public:
  // Makes a human player.
  PlayerMatchInitData() = default;
  explicit PlayerMatchInitData(std::string name, AccountID accountID = AccountID::New())
      : name(std::move(name)), accountID(accountID) {}
  // Makes a computer player. If `accountID` is empty, the player gets a new account.
  PlayerMatchInitData(int aiLevel, AccountID accountID, std::string name = "")
      : name(std::move(name)), isHuman(false), aiLevel(aiLevel), accountID(accountID ? accountID : AccountID::New()) {}

  virtual std::shared_ptr<PlayerMatchInitData> Clone() const { return std::make_shared<PlayerMatchInitData>(*this); }

  std::string name;
  bool isHuman = true;
  int aiLevel = 0;
  OrderedMap<std::string, std::string> metadata;
  AccountID accountID = AccountID::New();

  std::string ToString() const override;
  DESCRIBED(PlayerMatchInitData);
};

// Everything that a match needs to start, or to go on where it was saved.
class MatchInitData : public Object {
 public:
  MatchInitData() = default;
  explicit MatchInitData(GameID gameID) : gameID(gameID) {}
  // Makes the settings for another match of the same kind. Copies only the options, the players and the device. The
  // copy has no ID, state or saved data, and a new random seed.
  MatchInitData(const MatchInitData& other);

  virtual std::shared_ptr<MatchInitData> Clone() const { return std::make_shared<MatchInitData>(*this); }

  GameID gameID;
  AccountID currentTurnPlayer;
  OrderedMap<std::string, std::string> options;
  std::vector<std::shared_ptr<PlayerMatchInitData>> players;  // in the order of the seats
  std::shared_ptr<SerializedGameState> gameState;             // null for a new match
  std::int64_t createdAt = 0;
  std::shared_ptr<SaveData> saveData;  // null for a new match
  // The seed of the match's random generators. With 0, they choose their own seeds. It is never saved, so a match that
  // is resumed gets other random numbers.
  int randomSeed = static_cast<int>(entropy::Next());
  std::string deviceUniqueIdentifier;

  std::string ValueForOption(std::string_view key, std::string_view defaultValue) const;

  // Returns the accounts of all persons, or of all computer players if `human` is false, in the order of the seats.
  virtual std::vector<AccountID> GetAccountIDs(bool human) const;

  std::string ToString() const override;
  DESCRIBED(MatchInitData);
};

}  // namespace engine
