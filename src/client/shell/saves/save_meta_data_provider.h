#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "client/core/app/quit_handlers.h"
#include "client/shell/saves/save_index.h"
#include "runtime/component.h"

namespace client::shell {

// The service that keeps the matches of this device, so that they can be continued.
//
// A game counts as saved from the call on: it is listed and can be loaded. Its file is written by another thread, and
// before the program ends at the latest.
class SaveMetaDataProvider final : public Component, public IApplicationQuitHandler {
 public:
  SaveMetaDataProvider();
  ~SaveMetaDataProvider() override;

  // Whether the last state that each person has seen is kept, too. Who continues without is shown nothing again.
  bool saveLocalFile = false;

  // Reads the index. Start-up calls this once, after it has read the configuration, and before anything below.
  void Init();

  // Of several saves of one game that wait to be written only the newest is. The answer ends when all is on the disk,
  // or has failed: that is told in the log, and tried again with the next save.
  RoutineHandle SaveGame(const SaveData& record, GameOptions options);
  void TryAgain();
  // Whether a game waits to be tried again.
  bool HasFailed() const { return hasFailed && !unsaved.empty(); }

  // Whether its file holds what was saved last; true for a game that never was.
  bool IsWritten(const GameID& game) const { return !unsaved.contains(game); }

  // Marks a game as open in this program for as long as somebody keeps the answer, and until what was saved meanwhile
  // is on the disk. None while another running copy has it open: each would overwrite what the other saves.
  std::shared_ptr<const void> Claim(const GameID& game);

  // None when its file is missing or damaged; the game is then no longer listed. Throws when it can't be opened just
  // now.
  std::shared_ptr<SaveData> LoadDataFromMeta(SaveMetaData entry);

  // The game is gone when these return, also one that still waited to be written.
  void DeleteSave(SaveMetaData entry);
  void DeleteSaveGame(const SaveData& record) { DeleteSave(IndexEntryOf(record, {})); }
  // All of them, with whatever else lies in their folder. The people of this device keep their accounts.
  void ClearSaves();

  const GameMetaData& GameData() const { return gameData; }
  // The first entry that fits, in the order in which the games were first saved.
  std::optional<SaveMetaData> GetSaveForGame(const GameID& game) const;
  std::optional<SaveMetaData> GetFirstMatchOfType(std::string_view matchType) const;
  std::optional<SaveMetaData> GetMetaDataForScenarioKey(std::string_view scenarioKey) const;
  std::optional<SaveMetaData> GetMetaDataForScenarioKeyAndMatchType(std::string_view scenarioKey,
                                                                    std::string_view matchType) const;

  // Who sits at a seat of this device, from 0 to 3; the first is its owner. All zero for any other number.
  Guid GetOfflineGuid(int seat) const;

  void HandleApplicationQuit() override { flush(); }

  RECORD(SaveMetaDataProvider);

 private:
  void onDestroy() override { flush(); }
  std::optional<SaveMetaData> firstEntry(const std::function<bool(const SaveMetaData&)>& fits) const;

  Steps<Wait> writeUnsaved();
  void beginWrite();
  // Waits for the write that is under way, if there is one.
  void endWrite();
  void flush();

  std::filesystem::path folder;
  GameMetaData gameData;

  struct Unsaved {
    std::shared_ptr<const SaveData> record;
    std::shared_ptr<const void> claim;
  };
  // The newest record of each game whose file isn't known to hold it.
  OrderedMap<GameID, Unsaved> unsaved;
  bool hasFailed = false;
  bool savedSinceWriteBegan = false;
  RoutineHandle currentSaveOperation;

  OrderedMap<GameID, std::weak_ptr<const void>> claims;

  struct Write;
  std::unique_ptr<Write> write;
};

// The account that plays at a seat of this device. At the first that is whoever is signed in, if anybody is.
AccountID AccountAtSeat(int seat);

}  // namespace client::shell
