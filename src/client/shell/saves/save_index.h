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
  // Who the people at this device are, by their seats, while they aren't signed in.
  std::vector<Guid> OfflineAccounts;
  OrderedMap<GameID, SaveMetaData> MatchData;

  RECORD(GameMetaData);
};

constexpr std::string_view SaveIndexName = "_GameMetaData";

// The index of a folder, which is made where it is missing. It is brought in line with the files: a damaged index gives
// way to the last good one, games that it doesn't list are added, and entries without a file are dropped. What goes
// wrong is told in the log.
GameMetaData OpenSaveIndex(const std::filesystem::path& folder);

// The same for one game, whose file another running copy of the program may have made or removed since.
void BringInLine(GameMetaData& index, const std::filesystem::path& folder, const GameID& game);

SaveMetaData IndexEntryOf(const SaveData& record, GameOptions options);

// Where a game lies; and where older versions put it, or nowhere when the configuration says not to look there.
std::filesystem::path SaveFileOf(const std::filesystem::path& folder, const SaveMetaData& entry);
std::filesystem::path LegacySaveFileOf(const std::filesystem::path& folder, const SaveMetaData& entry);

// None when there is no such file, or a damaged one: see files::ReadOrSetAside(). Throws when it can't be opened just
// now.
std::shared_ptr<SaveData> ReadSavedGame(const std::filesystem::path& file);

}  // namespace client::shell
