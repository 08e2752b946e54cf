#include "client/menus/local_play/presets.h"

#include <algorithm>
#include <exception>
#include <stdexcept>
#include <utility>

#include "client/core/app/device_identifier.h"
#include "client/shell/saves/account_utils.h"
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

// Who has signed in or out since has another account today than the one that the match will ask.
void takeAccountsFrom(const SaveData& save, KavonMatchInitData& settings) {
  const auto isSeated = [&](const PlayerInfoSaveData& player) {
    return std::ranges::count(settings.kavonPlayers, player.accountID, &PlayerMatchInitData::accountID) > 0;
  };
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

void KavonOfflineMatches::load() {
  const StrictReading strict;
  for (const std::string& set : matchSetsToLoad) {
    try {
      const auto presets = JSON::Parse<decltype(matches)>(Content::Main().Load<TextContent>("presets/" + set)->text);
      matches.insert(matches.end(), presets.begin(), presets.end());
    } catch (const std::exception& error) {
      LogError("Failed to load some KavonOfflineMatches on path {}: {}", set, error.what());
    }
  }
}

KavonMatchInitData& KavonOfflineMatches::GetMatch(std::string_view key) {
  if (std::exchange(needsToLoad, false)) load();
  const auto found = std::ranges::find(matches, key, &KavonMatchInitData::scenarioName);
  if (found == matches.end())
    throw std::runtime_error("Could not find offline match parameters with key: " + std::string(key));

  KavonMatchInitData& preset = **found;
  preset.deviceUniqueIdentifier = DeviceUniqueIdentifier::ID();
  if (!preset.gameID) preset.gameID = GameID::New();
  for (int at = 0; const auto& seat : preset.kavonPlayers) {
    seat->accountID = seat->isHuman ? AccountUtils::GetLocalAccountID() : AccountUtils::GetPlayerAccountID(at);
    ++at;
  }
  preset.options[TCGameOptions::MatchType] = preset.gameType;
  preset.options[TCGameOptions::Scenario] = preset.scenarioName;
  return preset;
}

std::shared_ptr<KavonMatchInitData> KavonOfflineMatches::GetSavedGameMatchInitData(std::shared_ptr<SaveData> data) {
  const auto settings = game::GetSavedGameMatchInitData(data, GetMatch(data->scenarioKey));
  takeAccountsFrom(*data, *settings);
  return settings;
}

DESCRIBE_RECORD(KavonOfflineMatches, void, MEMBER(matchSetsToLoad, "matchSetsToLoad"))

}  // namespace client::menus
