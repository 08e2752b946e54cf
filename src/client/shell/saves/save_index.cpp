#include "client/shell/saves/save_index.h"

#include <optional>
#include <set>
#include <stdexcept>
#include <utility>

#include "client/shell/settings/prefs.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

namespace fs = std::filesystem;

constexpr int offlineAccountCount = 4;
constexpr const char* legacyPrefix = "SaveGame-";

bool isComplete(const GameMetaData& index) { return index.OfflineAccounts.size() == offlineAccountCount; }
bool isComplete(const SaveData& record) { return static_cast<bool>(record.gameID); }

template <class T>
std::optional<T> readOrSetAside(const fs::path& file) {
  std::optional<T> content;
  const bool isWhole = files::ReadOrSetAside(file, [&](const std::string& text) {
    content = JSON::Parse<T>(text);
    if (!isComplete(*content)) throw std::runtime_error("It is incomplete.");
  });
  return isWhole ? std::move(content) : std::nullopt;
}

GameMetaData newIndex() {
  GameMetaData index;
  while (index.OfflineAccounts.size() < offlineAccountCount) index.OfflineAccounts.push_back(Guid::New());
  return index;
}

bool hasFile(const fs::path& folder, const SaveMetaData& entry) {
  return fs::exists(SaveFileOf(folder, entry)) || fs::exists(LegacySaveFileOf(folder, entry));
}

void dropGamesWithoutFile(GameMetaData& index, const fs::path& folder) {
  std::vector<GameID> gone;
  for (const auto& [id, entry] : index.MatchData)
    if (!hasFile(folder, entry)) gone.push_back(id);
  for (const GameID& id : gone) index.MatchData.erase(id);
}

// Returns false for a game whose file could never be opened: its entry has nothing but its id.
bool isKnown(const SaveMetaData& entry) { return !entry.names.empty(); }

void listGame(GameMetaData& index, const fs::path& file) {
  std::shared_ptr<SaveData> record;
  try {
    record = ReadSavedGame(file);
  } catch (const fs::filesystem_error&) {
    // The file may be intact, so the game gets an entry. Without one, a new game with the same id would overwrite the
    // file.
    const GameID game(file.stem().string());
    index.MatchData[game].gameID = game;
    throw;
  }
  if (!record || file.stem() != record->GetSaveFileName()) return;
  GameOptions options = record->currentState ? record->currentState.Read()->gameOptions : GameOptions();
  index.MatchData[record->gameID] = IndexEntryOf(*record, std::move(options));
}

// A game may be missing from the index because the index was lost, because the program was killed after writing the
// game's file and before the index, or because a second running copy wrote the index last.
void addUnlistedGames(GameMetaData& index, const fs::path& folder) {
  std::set<fs::path> unlisted;
  for (const fs::path& file : fs::directory_iterator(folder))
    if (file.extension() == ".json" && !file.stem().string().starts_with(legacyPrefix)) unlisted.insert(file);
  for (const auto& [id, entry] : index.MatchData)
    if (isKnown(entry)) unlisted.erase(SaveFileOf(folder, entry));
  for (const fs::path& file : unlisted) CatchAndLog([&] { listGame(index, file); });
}

void writeIfChanged(const fs::path& file, const std::string& text) {
  if (!fs::exists(file) || files::Read(file) != text) files::Write(file, text);
}

}  // namespace

DESCRIBE_RECORD(GameMetaData, void, MEMBER(OfflineAccounts, "OfflineAccounts"), MEMBER(MatchData, "MatchData"))

GameMetaData OpenSaveIndex(const fs::path& folder) {
  const fs::path file = folder / SaveIndexName;
  const fs::path lastGood = file.string() + ".last";
  std::optional<GameMetaData> index;
  for (const fs::path& each : {file, lastGood})
    if (!index) CatchAndLog([&] { index = readOrSetAside<GameMetaData>(each); });
  if (!index) index = newIndex();

  // Errors are only logged, because the user can still play if the disk is full or read-only.
  CatchAndLog([&] {
    fs::create_directories(folder);
    dropGamesWithoutFile(*index, folder);
    addUnlistedGames(*index, folder);
    const std::string text = JSON::ToJSON(*index);
    writeIfChanged(file, text);
    writeIfChanged(lastGood, text);
  });
  return *std::move(index);
}

void BringInLine(GameMetaData& index, const fs::path& folder, const GameID& game) {
  const SaveMetaData* entry = index.MatchData.Find(game);
  if (entry && !hasFile(folder, *entry)) {
    index.MatchData.erase(game);
  } else if (!entry || !isKnown(*entry)) {
    SaveMetaData unlisted;
    unlisted.gameID = game;
    listGame(index, SaveFileOf(folder, unlisted));
  }
}

SaveMetaData IndexEntryOf(const SaveData& record, GameOptions options) {
  SaveMetaData entry;
  entry.gameID = record.gameID;
  entry.options = std::move(options);
  entry.lastPlayed = record.lastPlayed;
  entry.scenarioKey = record.scenarioKey;
  entry.matchType = record.matchType;
  entry.gameName = record.orderedPlayers.size() == 1 ? "OfflineSaveGameSoloMode" : "OfflineSaveGame";
  for (const PlayerInfoSaveData& player : record.orderedPlayers)
    entry.names.push_back({player.accountID, player.screenName, {}});
  return entry;
}

fs::path SaveFileOf(const fs::path& folder, const SaveMetaData& entry) {
  return folder / (entry.GetSaveFileName() + ".json");
}

fs::path LegacySaveFileOf(const fs::path& folder, const SaveMetaData& entry) {
  if (!Prefs().SupportLegacySaveFiles.Get()) return {};
  return folder / (legacyPrefix + entry.GetLegacySaveFileName() + ".json");
}

std::shared_ptr<SaveData> ReadSavedGame(const fs::path& file) {
  std::optional<SaveData> record = readOrSetAside<SaveData>(file);
  return record ? std::make_shared<SaveData>(*std::move(record)) : nullptr;
}

}  // namespace client::shell
