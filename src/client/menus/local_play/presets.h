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

// The service that knows what every match on this device starts from. A preset is found by its scenario's name. It
// carries a fixed game id, by which its saved game is found again.
class KavonOfflineMatches final : public Component {
 public:
  static KavonOfflineMatches& Get();

  // Files of content/presets/, each a list of presets. They are read when the first is asked for. Of two presets with
  // one name the earlier counts.
  std::vector<std::string> matchSetsToLoad;

  // The scenario of the challenge that was played last, where their list begins.
  std::string LastChallenge;

  // The catalogue's own record, with this device, its people's accounts and its options filled in: play a copy. Throws
  // for a name that no preset has.
  KavonMatchInitData& GetMatch(std::string_view key);
  // None for such a name.
  KavonMatchInitData* TryGetMatch(std::string_view key);
  // The same for all presets of a game type, in their order: of all sets, or of one.
  std::vector<const KavonMatchInitData*> GetMatches(std::string_view gameType, std::string_view set = {});

  // What continues a saved game. Throws for a record that can't be continued.
  std::shared_ptr<KavonMatchInitData> GetSavedGameMatchInitData(std::shared_ptr<SaveData> data);

  RECORD(KavonOfflineMatches);

 private:
  const std::vector<KavonMatchData>& entries();
  // Filled in for this device, like what GetMatch() gives.
  const KavonMatchData& getEntry(std::string_view key);
  const KavonMatchData* tryGetEntry(std::string_view key);

  bool needsToLoad = true;
  std::vector<KavonMatchData> loaded;
};

}  // namespace client::menus
