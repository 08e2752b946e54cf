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

// The data of a saved match. Its times are milliseconds since 1970, in local time. src/game/README.md explains which
// changes of the program a saved match survives.

// What one person has seen of the match: the last complete state, and the messages since then.
struct PlayerSaveData {
  Stored<SerializedGameState> lastState;
  std::vector<Stored<NetworkMessageEvent>> displayActions;
  // How many of the `displayActions` were sent before the `currentState` of the match was stored. A resumed match
  // starts at that state, so everything that the later messages show will happen again.
  int actionsBeforeCurrentState = 0;
  // What this person has already read and done of a lesson. nullopt in a file of an older version.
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

// The record of a match, which changes as the match goes on. JSON::ToJSON(record) returns its current content as text.
struct SaveData {
  GameID gameID;
  Stored<SerializedGameState> currentState;
  AccountID activePlayer;
  std::vector<AccountID> selectionPlayers;  // the person to whom the last question went, if any
  OrderedMap<AccountID, PlayerSaveData> playerStates;
  int turnNumber = 0;
  std::int64_t lastPlayed = 0;
  std::int64_t createdAt = 0;
  std::vector<PlayerInfoSaveData> orderedPlayers;
  std::string scenarioKey;
  std::string matchType;

  // The person who plays at this screen, if any. Never saved. Saving can delete messages that players have seen. But
  // the screen shows messages some time after the rules have sent them. So this person's messages are only deleted by
  // ViewerHasCaughtUp().
  AccountID viewer;
  // Called when the viewer has seen everything so far. Deletes the viewer's messages that led up to `currentState`.
  void ViewerHasCaughtUp();

  bool MyTurn(const AccountID& account) const { return activePlayer == account; }
  // These return the name of the file without its extension. GetLegacyFilename() is for files of older versions.
  std::string GetSaveFileName() const;
  std::string GetLegacyFilename() const;
  RECORD(SaveData);
};

// What a list of saved matches shows about one match.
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
  // Returns an empty text if the account doesn't belong to a player of the match.
  std::string NameForAccountID(const AccountID& account) const;
  std::string GetSaveFileName() const;
  std::string GetLegacySaveFileName() const;
  std::string ToString() const;
  RECORD(SaveMetaData);
};

}  // namespace engine
