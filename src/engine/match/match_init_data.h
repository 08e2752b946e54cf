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

// A seat of a match that is to start.
class PlayerMatchInitData : public Object {
 public:
  // A person.
  PlayerMatchInitData() = default;
  explicit PlayerMatchInitData(std::string name, AccountID accountID = AccountID::New())
      : name(std::move(name)), accountID(accountID) {}
  // The computer. Without an account it gets a new one.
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
  // Starts the same kind of match with the same seats: what belongs to one match alone stays behind, and the chances
  // are new.
  MatchInitData(const MatchInitData& other);

  virtual std::shared_ptr<MatchInitData> Clone() const { return std::make_shared<MatchInitData>(*this); }

  GameID gameID;
  AccountID currentTurnPlayer;
  OrderedMap<std::string, std::string> options;
  std::vector<std::shared_ptr<PlayerMatchInitData>> players;  // in the order of the seats
  std::shared_ptr<SerializedGameState> gameState;             // none for a new match
  std::int64_t createdAt = 0;
  std::shared_ptr<SaveData> saveData;  // none for a new match
  // Of the match's generators. 0 leaves them to chance. It is never stored: a match that is resumed draws anew.
  int randomSeed = static_cast<int>(entropy::Next());
  std::string deviceUniqueIdentifier;

  std::string ValueForOption(std::string_view key, std::string_view defaultValue) const;

  // The accounts of all persons, or of all computer players, in the order of the seats.
  virtual std::vector<AccountID> GetAccountIDs(bool human) const;

  std::string ToString() const override;
  DESCRIBED(MatchInitData);
};

}  // namespace engine
