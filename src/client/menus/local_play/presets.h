#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/menus/menus.h"
#include "engine/match/save_data.h"
#include "game/setup/match_init_data.h"
#include "runtime/component.h"

namespace client::menus {

// The service that holds the presets, from which all matches on this device start. A preset is found by the name of its
// scenario. It has a fixed game id, by which its saved game is found again.
class KavonOfflineMatches final : public Component {
 public:
  static KavonOfflineMatches& Get();

  // The names of files in content/presets/, each with a list of presets. They are read when the first preset is needed.
  // Of two presets with the same name, the first is used.
  std::vector<std::string> matchSetsToLoad;

  // Returns a reference to the preset itself, so make a copy before you start a match with it. The device, the players'
  // accounts and the options are filled in. Throws if no preset has this name.
  KavonMatchInitData& GetMatch(std::string_view key);
  // Returns nullptr if no preset has this name.
  KavonMatchInitData* TryGetMatch(std::string_view key);
  // Returns all presets of a game type in their order. Their data is filled in as by GetMatch(). If `set` is one of the
  // files in `matchSetsToLoad`, returns only the presets from that file.
  std::vector<const KavonMatchInitData*> GetMatches(std::string_view gameType, std::string_view set = {});

  // Returns the settings that continue a saved game. Throws if it can't be continued.
  std::shared_ptr<KavonMatchInitData> GetSavedGameMatchInitData(std::shared_ptr<SaveData> data);

  RECORD(KavonOfflineMatches);

 private:
  const std::vector<KavonMatchData>& entries();
  // Both functions find a preset by its name, and fill in the device, the players' accounts and the options. If there
  // is no such preset, getEntry() throws, and tryGetEntry() returns nullptr.
  const KavonMatchData& getEntry(std::string_view key);
  const KavonMatchData* tryGetEntry(std::string_view key);

  bool needsToLoad = true;
  std::vector<KavonMatchData> loaded;
};

}  // namespace client::menus
