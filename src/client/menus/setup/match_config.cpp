#include "client/menus/setup/match_config.h"

#include <utility>

#include "client/shell/saves/account_utils.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "game/setup/game_options.h"

namespace client::menus {

KavonMatchConfigData KavonMatchConfigData::LastOffline() {
  KavonMatchConfigData config;
  if (KavonPrefs().OfflineChosenMap.Get() == static_cast<int>(MapLayout::Winter)) config.ChosenMap = MapLayout::Winter;
  if (const int level = KavonPrefs().OfflineGameAILevel.Get();
      EnumUtil::TryFromInt<KavonConstants::AIDifficultyLevels>(level))
    config.AILevel = level;
  return config;
}

void KavonMatchConfigData::RememberOffline() const {
  KavonPrefs().OfflineChosenMap.Set(static_cast<int>(ChosenMap));
  KavonPrefs().OfflineGameAILevel.Set(AILevel);
}

std::string GameSetupData::DefaultName(std::size_t seat) const {
  return seat < Limits.defaultPlayerNames.size() ? Limits.defaultPlayerNames[seat] : "";
}

bool SerializedMatchComponent::IsClientConfigurable() const {
  using namespace KavonMatchTypes;
  const std::string& type = Match->gameType;
  return Match->clientMatchOptions && !Match->clientMatchOptions->allowedFactions.empty() && type != ChallengeType &&
         type != TutorialType && type != AdvancedTutorialType;
}

void SerializedMatchComponent::ConfigurePlayer(std::size_t playerSlot, Factions faction, int aiLevel, std::string name,
                                               std::shared_ptr<TickwellConfig> tickwellConfig) {
  while (Match->kavonPlayers.size() <= playerSlot)
    Match->kavonPlayers.push_back(std::make_shared<KavonPlayerMatchInitData>());
  KavonPlayerMatchInitData& player = *Match->kavonPlayers[playerSlot];
  player.faction = faction;
  if (faction == Factions::Invalid && Match->clientMatchOptions)
    player.allowedRandomFactions = Match->clientMatchOptions->allowedFactions;
  player.name = std::move(name);
  player.isHuman = aiLevel < 0;
  if (!player.isHuman) player.aiLevel = aiLevel;
  player.accountID = playerSlot == 0 ? AccountUtils::GetLocalAccountID()
                                     : AccountUtils::GetPlayerAccountID(static_cast<int>(playerSlot));
  if (playerSlot == 0) player.advancedMode = KavonPrefs().AdvancedMode.Get();
  player.tickwellConfig = std::move(tickwellConfig);
  markDirty();
}

void SerializedMatchComponent::Configure(const GameSetupData& setup, bool cooperative) {
  Match->chosenMap = setup.Config().ChosenMap;
  Match->options[KavonGameOptions::ChosenMap] = EnumUtil::ToString(Match->chosenMap);
  if (cooperative) Match->options[KavonGameOptions::CoopMode] = "true";

  std::size_t player = 0;
  for (std::size_t at = 0; at < setup.Seats().size(); ++at) {
    switch (const PlayerSlot& seat = setup.Seats()[at]; seat.type) {
      case PlayerType::Human:
        ConfigurePlayer(player++, seat.faction, -1, seat.humanName.empty() ? setup.DefaultName(at) : seat.humanName);
        break;
      case PlayerType::CPU:
        ConfigurePlayer(player++, seat.faction, setup.Config().AILevel, "");
        break;
      case PlayerType::Tickwell:
        ConfigurePlayer(player++, seat.faction, 0, "", seat.tickwell.FromData(seat.faction));
        break;
      case PlayerType::Off:
        break;
    }
  }
}

}  // namespace client::menus
