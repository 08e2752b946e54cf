/*
 * Reads the presets from content files on first use and completes them with data of this device
 * each time one is looked up. Every lookup by name ends in tryGetEntry(), which writes the device,
 * the accounts and the options into the stored preset itself, so callers share one object per
 * preset. For a saved game, the settings are built from its preset and then given back the
 * accounts of the save.
 */
#include "client/menus/local_play/presets.h"

#include <algorithm>
#include <exception>
#include <stdexcept>
#include <utility>

#include "client/core/app/device_identifier.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/json/strict_reading.h"
#include "game/match/saved_game.h"
#include "game/setup/game_options.h"
#include "platform/content/text_content.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// Restores the accounts that the match was saved with. A player who has signed in or out since then has a different
// account now.
void takeAccountsFrom(const SaveData& save, KavonMatchInitData& settings) {
  const auto isSeated = [&](const PlayerInfoSaveData& player) {
    return std::ranges::count(settings.kavonPlayers, player.accountID, &PlayerMatchInitData::accountID) > 0;
  };
  // A seat whose account occurs in the save is left alone. Any other seat takes the first saved
  // player of its kind, human or computer, whom no seat has yet. If the save has human A and
  // computer C, and the seats now hold B and C, then B becomes A and C stays. Since each change is
  // written at once, isSeated() sees it, and two seats can't take the same saved player.
  for (const auto& seat : settings.kavonPlayers) {
    if (std::ranges::count(save.orderedPlayers, seat->accountID, &PlayerInfoSaveData::accountID)) continue;
    const auto saved = std::ranges::find_if(save.orderedPlayers, [&](const PlayerInfoSaveData& player) {
      return player.isHuman == seat->isHuman && !isSeated(player);
    });
    if (saved != save.orderedPlayers.end()) seat->accountID = saved->accountID;
  }
}

}  // namespace

KavonOfflineMatches& KavonOfflineMatches::Get() { return Finder::FindOrThrow<KavonOfflineMatches>(); }

const std::vector<KavonMatchData>& KavonOfflineMatches::entries() {
  // The flag is cleared before reading, so the files are read once, and one that failed isn't
  // tried again.
  if (!std::exchange(needsToLoad, false)) return loaded;
  const StrictReading strict;
  for (const std::string& set : matchSetsToLoad) {
    try {
      const auto file = Content::Main().Load<TextContent>("presets/" + set);
      // A file is parsed as a whole before its presets are added. If parsing fails, it adds none,
      // and the loop goes on with the next file.
      for (const auto& preset : JSON::Parse<std::vector<std::shared_ptr<KavonMatchInitData>>>(file->text))
        loaded.push_back({.id = preset->scenarioName, .scenarioRef = set, .matchInitData = preset});
    } catch (const std::exception& error) {
      LogError("Failed to load some KavonOfflineMatches on path {}: {}", set, error.what());
    }
  }
  return loaded;
}

KavonMatchInitData& KavonOfflineMatches::GetMatch(std::string_view key) { return *getEntry(key).matchInitData; }

KavonMatchInitData* KavonOfflineMatches::TryGetMatch(std::string_view key) {
  const KavonMatchData* entry = tryGetEntry(key);
  return entry ? entry->matchInitData.get() : nullptr;
}

std::vector<const KavonMatchInitData*> KavonOfflineMatches::GetMatches(std::string_view gameType,
                                                                       std::string_view set) {
  std::vector<const KavonMatchInitData*> found;
  for (const KavonMatchData& entry : entries())
    if (entry.matchInitData->gameType == gameType && (set.empty() || entry.scenarioRef == set))
      found.push_back(&GetMatch(entry.GetKey()));
  // GetMatch() calls entries() again inside the loop, but everything is loaded by then, so
  // `loaded` doesn't grow while it is being iterated.
  return found;
}

const KavonMatchData& KavonOfflineMatches::getEntry(std::string_view key) {
  if (const KavonMatchData* entry = tryGetEntry(key)) return *entry;
  throw std::runtime_error("Could not find offline match parameters with key: " + std::string(key));
}

const KavonMatchData* KavonOfflineMatches::tryGetEntry(std::string_view key) {
  const auto found = std::ranges::find(entries(), key, &KavonMatchData::GetKey);
  // Comparing with loaded.end() works because entries() returns `loaded` itself.
  if (found == loaded.end()) return nullptr;

  KavonMatchInitData& preset = *found->matchInitData;
  preset.deviceUniqueIdentifier = DeviceUniqueIdentifier::ID();
  // An id that exists is kept, because the saved game is found by it.
  if (!preset.gameID) preset.gameID = GameID::New();
  for (int at = 0; const auto& seat : preset.kavonPlayers) {
    // Accounts are set anew at each lookup, so a changed account is picked up. A human seat asks
    // for account 0, a computer for its own place: human, computer, computer gives 0, 1 and 2.
    seat->accountID = AccountAtSeat(seat->isHuman ? 0 : at);
    ++at;
  }
  preset.options[TCGameOptions::MatchType] = preset.gameType;
  preset.options[TCGameOptions::Scenario] = preset.scenarioName;
  return &*found;
}

std::shared_ptr<KavonMatchInitData> KavonOfflineMatches::GetSavedGameMatchInitData(std::shared_ptr<SaveData> data) {
  // getEntry() has just put the current accounts into the preset, so the saved ones must be
  // restored after this step. It throws if the save's scenario has no preset.
  const auto settings = game::GetSavedGameMatchInitData(data, getEntry(data->scenarioKey).GetMatchInitData());
  takeAccountsFrom(*data, *settings);
  return settings;
}

DESCRIBE_RECORD(KavonOfflineMatches, void, MEMBER(matchSetsToLoad, "matchSetsToLoad"))

}  // namespace client::menus
