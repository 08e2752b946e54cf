#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/match/stored.h"
#include "foundation/ids/typed_id.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/match_state.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// A saved match. Its times are local milliseconds since 1970. What such a file survives is told in src/game/README.md.

// How the match stands for one person: the last state that this person had in full, and what came since.
struct PlayerSaveData {
  Stored<SerializedGameState> lastState;
  std::vector<Stored<NetworkMessageEvent>> displayActions;
  // So many of them lead up to the record's current state. The rest will happen again in a resumed match.
  int actionsBeforeCurrentState = 0;
  // What this person has read and done of a lesson. None in a save of an older version.
  std::optional<std::vector<std::string>> told;

  RECORD(PlayerSaveData);
};

struct PlayerInfoSaveData {
  AccountID accountID;
  std::string screenName;
  bool isHuman = false;
  int aiLevel = 0;

  std::string ToString() const;
  RECORD(PlayerInfoSaveData);
};

// The record of a match. It goes on changing with the match; its text, JSON::ToJSON(record), is what it is now, and
// costs little more than its length.
struct SaveData {
  GameID gameID;
  Stored<SerializedGameState> currentState;
  AccountID activePlayer;
  std::vector<AccountID> selectionPlayers;  // those who were being asked
  OrderedMap<AccountID, PlayerSaveData> playerStates;
  int turnNumber = 0;
  std::int64_t lastPlayed = 0;
  std::int64_t createdAt = 0;
  std::vector<PlayerInfoSaveData> orderedPlayers;
  std::string scenarioKey;
  std::string matchType;

  // A person who is shown things some time after the rules have told them; no file holds it. Since only that person's
  // answers say what has been seen, the view keeps what was told since, however often the rules save meanwhile.
  AccountID viewer;
  // The viewer has seen all that was told so far.
  void ViewerHasCaughtUp();

  bool MyTurn(const AccountID& account) const { return activePlayer == account; }
  // Names of the file, without an ending. Older versions used the second.
  std::string GetSaveFileName() const;
  std::string GetLegacyFilename() const;
  RECORD(SaveData);
};

// What a list of saved matches shows of one.
struct SaveMetaData {
  GameID gameID;
  OrderedMap<std::string, std::string> options;
  std::vector<AccountIDUsernameMetadata> names;
  AccountID activePlayer;
  std::vector<AccountID> selectionPlayers;
  int turnNumber = 0;
  std::int64_t createdAt = 0;
  std::int64_t lastMove = 0;
  std::int64_t lastPlayed = 0;
  std::string scenarioKey;
  std::string gameName;
  std::optional<std::string> gameResults;
  std::string matchType;

  bool MyTurn(const AccountID& account) const { return activePlayer == account; }
  // Empty when the account has no seat.
  std::string NameForAccountID(const AccountID& account) const;
  std::string GetSaveFileName() const;
  std::string GetLegacySaveFileName() const;
  std::string ToString() const;
  RECORD(SaveMetaData);
};

}  // namespace engine
