/*
 * Saves go to memory first and to disk second. SaveGame() puts a copy into `unsaved` and updates
 * the index in `gameData`; writeUnsaved() then hands all waiting games to a worker thread as one
 * Write. endWrite() joins that thread and takes out of `unsaved` what reached the disk. Until
 * then, loading uses the waiting copy instead of the file. Init() has to come first, because it
 * sets the folder and reads the index.
 */
#include "client/shell/saves/save_meta_data_provider.h"

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "client/online/account/account_provider.h"
#include "foundation/commands/background_steps.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "platform/device/worker.h"
#include "platform/storage/files.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::shell {

// A group of files that a background thread writes. Their texts and paths are complete before the thread starts, and
// don't change while it runs.
struct SaveMetaDataProvider::Write {
  struct File {
    std::filesystem::path path;
    std::string text;
    std::filesystem::path replaces;  // a file of an older version, removed after this one was written
  };

  // An exception ends the loop, so the files after the failing one, the index among them, aren't
  // written. endWrite() picks it up through Failure().
  void Run() const {
    for (const File& file : files) {
      std::filesystem::create_directories(file.path.parent_path());
      files::Write(file.path, file.text);
      if (!file.replaces.empty()) std::filesystem::remove(file.replaces);
    }
  }

  // What `files` contains as text, kept so that endWrite() can tell which saves were written.
  std::vector<std::shared_ptr<const SaveData>> records;
  std::vector<File> files;
  // Declared last, so that it is destroyed first, while the files that its thread reads still
  // exist.
  std::optional<Worker> worker;
};

// Defined here and not in the header, because the unique_ptr to Write needs the complete type.
SaveMetaDataProvider::SaveMetaDataProvider() = default;
SaveMetaDataProvider::~SaveMetaDataProvider() = default;

void SaveMetaDataProvider::Init() {
  folder = Device::Main().persistentFolder / "savedgames";
  files::RemoveUnfinished(folder);
  gameData = OpenSaveIndex(folder);
}

RoutineHandle SaveMetaDataProvider::SaveGame(const SaveData& record, GameOptions options) {
  if (folder.empty()) throw std::logic_error("A game is saved before the saved games were read.");
  // The copy shares the states and messages, which never change.
  const auto copy = std::make_shared<SaveData>(record);
  // Without saveLocalFile, no last seen state is kept. With it, one that equals the current state
  // is still dropped, as it would only repeat it.
  for (auto& [account, player] : copy->playerStates)
    if (!saveLocalFile || player.lastState == copy->currentState) player.lastState = {};
  // Replaces an older save of this game that is still waiting. Holding the claim keeps the game
  // reserved until this save is written, even if the caller lets go of it.
  unsaved[record.gameID] = {copy, claims[record.gameID].lock()};
  gameData.MatchData[record.gameID] = IndexEntryOf(record, std::move(options));

  // Makes a routine that is already running go round once more, since its current write may lack
  // this save.
  savedSinceWriteBegan = true;
  if (currentSaveOperation.Ended()) currentSaveOperation = Start(writeUnsaved());
  return currentSaveOperation;
}

void SaveMetaDataProvider::TryAgain() {
  if (unsaved.empty() || !currentSaveOperation.Ended()) return;
  savedSinceWriteBegan = true;
  currentSaveOperation = Start(writeUnsaved());
}

Steps<Wait> SaveMetaDataProvider::writeUnsaved() {
  // Saves made in the same frame are thereby gathered into one write.
  co_yield NextFrame{};
  // A failed write doesn't set the flag, so this loop ends instead of repeating it without pause.
  // SaveGame() or TryAgain() starts the next attempt.
  while (savedSinceWriteBegan) {
    beginWrite();
    // With a simulated clock, this waits for the disk at once, so that a match takes the same number of frames however
    // slow the disk is.
    if (Clock::Main().Simulated()) write->worker->Join();
    co_yield write->worker->Finished();
    endWrite();
  }
}

void SaveMetaDataProvider::beginWrite() {
  // Replacing a Write whose thread still runs would free the texts that the thread is reading.
  endWrite();
  // Cleared before the records are collected, so that a save made during the write sets it again
  // and gets its own round.
  savedSinceWriteBegan = false;
  write = std::make_unique<Write>();
  for (const auto& [game, newest] : unsaved) {
    const SaveMetaData& entry = gameData.MatchData[game];
    write->records.push_back(newest.record);
    write->files.push_back({SaveFileOf(folder, entry), JSON::ToJSON(*newest.record), LegacySaveFileOf(folder, entry)});
  }
  // The index is written last, so that it never lists a game that has no file yet.
  write->files.push_back({folder / SaveIndexName, JSON::ToJSON(gameData), {}});

  BackgroundPaused = true;
  // The thread has only a plain pointer, so the Write must live until endWrite() has joined it.
  write->worker.emplace([work = write.get()](Worker::Job&) { work->Run(); });
}

void SaveMetaDataProvider::endWrite() {
  // DeleteSave(), for example, may have ended the write while writeUnsaved() was waiting for it.
  if (!write) return;
  const std::unique_ptr<Write> ended = std::move(write);
  ended->worker->Join();
  BackgroundPaused = false;

  const std::exception_ptr failure = ended->worker->Failure();
  // Only the first failure in a row is logged: fail, fail, success, fail gives two messages.
  const bool failedBefore = std::exchange(hasFailed, failure != nullptr);
  if (failure) {
    if (!failedBefore) LogError("The game can't be saved: {}", ExceptionText(failure));
    // All records stay in `unsaved`, even those whose files were written before the failure, so
    // the next write includes them again.
    return;
  }
  // Compares pointers, not contents. If a second save of a game arrived while the first was being
  // written, the pointers differ and the second stays.
  for (const auto& record : ended->records)
    if (const auto* newest = unsaved.Find(record->gameID); newest && newest->record == record)
      unsaved.erase(record->gameID);
}

// Blocks until the disk is done. What is still waiting after the first endWrite() is newer than
// that write or has failed, and gets one more attempt.
void SaveMetaDataProvider::flush() {
  endWrite();
  if (unsaved.empty()) return;
  beginWrite();
  endWrite();
}

std::shared_ptr<const void> SaveMetaDataProvider::Claim(const GameID& game) {
  // Callers in this running copy share one lock, which is taken only if nobody holds it any more.
  if (std::shared_ptr<const void> claim = claims[game].lock()) return claim;
  const std::shared_ptr<const FileLock> claim = FileLock::TryTake(folder / (game.ToString() + ".lock"));
  // Stored as a weak pointer, so that this map doesn't itself keep the game reserved.
  claims[game] = claim;
  // Another running copy that had the game open may have continued or deleted it.
  if (claim && !unsaved.contains(game)) CatchAndLog([&] { BringInLine(gameData, folder, game); });
  return claim;
}

std::shared_ptr<SaveData> SaveMetaDataProvider::LoadDataFromMeta(SaveMetaData entry) {
  // The file may be older or not exist yet. The caller gets its own copy, because a running write
  // may share this record.
  if (const auto* newest = unsaved.Find(entry.gameID)) return std::make_shared<SaveData>(*newest->record);
  std::shared_ptr<SaveData> record = ReadSavedGame(SaveFileOf(folder, entry));
  if (!record) record = ReadSavedGame(LegacySaveFileOf(folder, entry));
  // Changes only the index in memory; the index file follows with a later write. If reading
  // throws, this is skipped and the game stays listed.
  if (!record) gameData.MatchData.erase(entry.gameID);
  return record;
}

void SaveMetaDataProvider::DeleteSave(SaveMetaData entry) {
  // Waits until the background thread has finished. It may be writing this game, and would create the deleted file
  // again.
  endWrite();
  unsaved.erase(entry.gameID);
  const bool wasListed = gameData.MatchData.erase(entry.gameID);
  CatchAndLog([&] {
    std::filesystem::remove(SaveFileOf(folder, entry));
    std::filesystem::remove(LegacySaveFileOf(folder, entry));
    // Should this write be lost, OpenSaveIndex() still removes the entry, because the game's file
    // is gone.
    if (wasListed) files::Write(folder / SaveIndexName, JSON::ToJSON(gameData), files::Durable::No);
  });
}

void SaveMetaDataProvider::ClearSaves() {
  endWrite();
  unsaved.clear();
  gameData.MatchData.clear();
  CatchAndLog([&] {
    for (const auto& file : std::filesystem::directory_iterator(folder))
      if (file.is_regular_file()) std::filesystem::remove(file);
    // OfflineAccounts wasn't cleared, so the new index keeps the identifiers of the seats.
    files::Write(folder / SaveIndexName, JSON::ToJSON(gameData), files::Durable::No);
  });
}

std::optional<SaveMetaData> SaveMetaDataProvider::firstEntry(
    const std::function<bool(const SaveMetaData&)>& fits) const {
  for (const auto& [game, entry] : gameData.MatchData)
    if (fits(entry)) return entry;
  return std::nullopt;
}

std::optional<SaveMetaData> SaveMetaDataProvider::GetSaveForGame(const GameID& game) const {
  return firstEntry([&](const SaveMetaData& entry) { return entry.gameID == game; });
}

std::optional<SaveMetaData> SaveMetaDataProvider::GetFirstMatchOfType(std::string_view matchType) const {
  return firstEntry([&](const SaveMetaData& entry) { return entry.matchType == matchType; });
}

std::optional<SaveMetaData> SaveMetaDataProvider::GetMetaDataForScenarioKey(std::string_view scenarioKey) const {
  return firstEntry([&](const SaveMetaData& entry) { return entry.scenarioKey == scenarioKey; });
}

std::optional<SaveMetaData> SaveMetaDataProvider::GetMetaDataForScenarioKeyAndMatchType(
    std::string_view scenarioKey, std::string_view matchType) const {
  return firstEntry(
      [&](const SaveMetaData& entry) { return entry.scenarioKey == scenarioKey && entry.matchType == matchType; });
}

Guid SaveMetaDataProvider::GetOfflineGuid(int seat) const {
  // Before Init(), the list is empty and any seat gets the empty Guid.
  return seat >= 0 && seat < std::ssize(gameData.OfflineAccounts) ? gameData.OfflineAccounts[seat] : Guid();
}

AccountID AccountAtSeat(int seat) {
  const AccountID signedIn = AccountProvider::ID();
  // Seats 1 to 3 use their offline identifiers even while somebody is signed in.
  if (seat == 0 && signedIn) return signedIn;
  return AccountID(Finder::FindOrThrow<SaveMetaDataProvider>().GetOfflineGuid(seat));
}

DESCRIBE_RECORD(SaveMetaDataProvider, void, MEMBER(saveLocalFile, "saveLocalFile"))

}  // namespace client::shell
