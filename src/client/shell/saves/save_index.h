#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/shell/shell.h"
#include "engine/match/save_data.h"
#include "foundation/ids/guid.h"

// The folder of saved games: one file for each, and an index of them.

namespace client::shell {

using GameOptions = OrderedMap<std::string, std::string>;

// What menus know of the saved games without opening them.
struct GameMetaData {
  // The identifiers of the people at this device while they aren't signed in, by seat.
  std::vector<Guid> OfflineAccounts;
  OrderedMap<GameID, SaveMetaData> MatchData;

  RECORD(GameMetaData);
};

constexpr std::string_view SaveIndexName = "_GameMetaData";

// Returns the index of a folder, and creates what is missing. The index is corrected to match the files: a damaged one
// is replaced by the last good one, games that it doesn't list are added, and entries without a file are removed.
// Errors are only logged.
GameMetaData OpenSaveIndex(const std::filesystem::path& folder);

// Adds or removes the index entry of one game, whose file another running copy of the program may have created or
// deleted.
void BringInLine(GameMetaData& index, const std::filesystem::path& folder, const GameID& game);

SaveMetaData IndexEntryOf(const SaveData& record, GameOptions options);

// The paths of a game's file and of the file that older versions used. The second is empty unless the configuration
// allows such files.
std::filesystem::path SaveFileOf(const std::filesystem::path& folder, const SaveMetaData& entry);
std::filesystem::path LegacySaveFileOf(const std::filesystem::path& folder, const SaveMetaData& entry);

// Returns nullptr if the file is missing or damaged: see files::ReadOrSetAside(). Throws if it can't be opened now.
std::shared_ptr<SaveData> ReadSavedGame(const std::filesystem::path& file);

}  // namespace client::shell
