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
// A game counts as saved as soon as SaveGame() is called: it is listed and can be loaded. Another thread writes its
// file, at the latest before the program ends.
class SaveMetaDataProvider final : public Component, public IApplicationQuitHandler {
 public:
  SaveMetaDataProvider();
  ~SaveMetaDataProvider() override;

  // Whether saves include the state of the match that each person saw last. When a person continues a match, this state
  // is needed to show them what has happened since then.
  bool saveLocalFile = false;

  // Reads the index of the saved games. Start-up calls this once, after it has read the configuration, and before
  // anything below.
  void Init();

  // If several saves of one game are waiting, only the newest one is written. The returned routine ends when everything
  // has been written or has failed. Of failures in a row, only the first is logged. The next save tries again.
  RoutineHandle SaveGame(const SaveData& record, GameOptions options);
  void TryAgain();
  // Returns whether a game couldn't be written and is waiting for another attempt.
  bool HasFailed() const { return hasFailed && !unsaved.empty(); }

  // Returns whether the game's file contains its last save. Also true for a game that was never saved.
  bool IsWritten(const GameID& game) const { return !unsaved.contains(game); }

  // Reserves a game for this running copy of the program, so that no other running copy can overwrite its saves. The
  // game stays reserved while the returned pointer exists, and until all of its saves have been written. Returns
  // nullptr if another running copy has reserved the game.
  std::shared_ptr<const void> Claim(const GameID& game);

  // Returns nullptr if the game's file is missing or damaged. The game is then no longer listed. Throws if the file
  // can't be opened now.
  std::shared_ptr<SaveData> LoadDataFromMeta(SaveMetaData entry);

  // The game is deleted when these functions return, even if a save of it was still waiting to be written.
  void DeleteSave(SaveMetaData entry);
  void DeleteSaveGame(const SaveData& record) { DeleteSave(IndexEntryOf(record, {})); }
  // Deletes all saved games, and any other files in their folder. The people of this device keep their accounts.
  void ClearSaves();

  const GameMetaData& GameData() const { return gameData; }
  // These functions return the first entry that fits, in the order in which the games were first saved.
  std::optional<SaveMetaData> GetSaveForGame(const GameID& game) const;
  std::optional<SaveMetaData> GetFirstMatchOfType(std::string_view matchType) const;
  std::optional<SaveMetaData> GetMetaDataForScenarioKey(std::string_view scenarioKey) const;
  std::optional<SaveMetaData> GetMetaDataForScenarioKeyAndMatchType(std::string_view scenarioKey,
                                                                    std::string_view matchType) const;

  // Returns the identifier of the person at a seat of this device. Seat 0 is the device's owner. If `seat` isn't from 0
  // to 3, the result is all zeros.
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
  // The newest save of each game. It is removed from this map when it has been written to the game's file.
  OrderedMap<GameID, Unsaved> unsaved;
  bool hasFailed = false;
  bool savedSinceWriteBegan = false;
  RoutineHandle currentSaveOperation;

  OrderedMap<GameID, std::weak_ptr<const void>> claims;

  struct Write;
  std::unique_ptr<Write> write;
};

// Returns the account that plays at a seat of this device. At the first seat, that is the account that is signed in, if
// there is one.
AccountID AccountAtSeat(int seat);

}  // namespace client::shell
