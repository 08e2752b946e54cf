/*
 * Holds the choices made before a match and turns them into the data that the match starts with.
 * The configuration is read from the preferences of the last online or offline match, and
 * Remember() writes it back there. GameSetupData combines it with the seats, and Configure()
 * finally goes through these seats and creates a player for each one that is taken.
 */
#include "client/menus/setup/match_config.h"

#include <algorithm>
#include <utility>

#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "game/setup/game_options.h"

namespace client::menus {
namespace {

// The numbers come from the preferences, so they are checked before use. Any map but Winter leaves
// the default map, and an unknown level leaves the default level.
KavonMatchConfigData configOf(int map, int level) {
  KavonMatchConfigData config;
  if (map == static_cast<int>(MapLayout::Winter)) config.ChosenMap = MapLayout::Winter;
  if (EnumUtil::TryFromInt<KavonConstants::AIDifficultyLevels>(level)) config.AILevel = level;
  return config;
}

}  // namespace

bool KavonMatchConfigData::IsLive() const { return MatchType == KavonMatchTypes::LiveType; }

// Sets the type and the timer together, so that they always match: the first amount is for live
// matches, the second for the others.
void KavonMatchConfigData::SetLive(bool live) {
  MatchType = live ? KavonMatchTypes::LiveType : KavonMatchTypes::CasualType;
  TurnTimer = KavonConstants::TurnTimerAmounts[live ? 0 : 1];
}

std::vector<Factions> KavonMatchConfigData::Banned() const {
  std::vector<Factions> banned = PlayerFactions();
  // What remains are the factions that are missing from `Available`, in the order of
  // PlayerFactions().
  std::erase_if(banned, [this](Factions faction) { return std::ranges::count(Available, faction) > 0; });
  return banned;
}

KavonMatchConfigData KavonMatchConfigData::LastOffline() {
  return configOf(KavonPrefs().OfflineChosenMap.Get(), KavonPrefs().OfflineGameAILevel.Get());
}

KavonMatchConfigData KavonMatchConfigData::LastOnline() {
  KavonMatchConfigData config = configOf(KavonPrefs().OnlineChosenMap.Get(), KavonPrefs().OnlineGameAILevel.Get());
  // Also sets the turn timer, which has no preference of its own here.
  config.SetLive(KavonPrefs().PreferLiveGame.Get());
  config.RandomFactions = KavonPrefs().OnlineGameRandomFactions.Get();
  return config;
}

void KavonMatchConfigData::Remember() const {
  KavonPrefsTable& prefs = KavonPrefs();
  (IsOnline() ? prefs.OnlineChosenMap : prefs.OfflineChosenMap).Set(static_cast<int>(ChosenMap));
  (IsOnline() ? prefs.OnlineGameAILevel : prefs.OfflineGameAILevel).Set(AILevel);
  // Offline matches only store the map and the level. The rest would overwrite what the user last
  // chose online.
  if (!IsOnline()) return;
  prefs.PreferLiveGame.Set(IsLive());
  prefs.OnlineGameRandomFactions.Set(RandomFactions);
}

bool GameSetupData::HasComputer() const { return std::ranges::count(seats, PlayerType::CPU, &PlayerSlot::type) > 0; }

void GameSetupData::SetConfig(KavonMatchConfigData changed) {
  // Changes have to go through methods like this one, so that markDirty() is called.
  config = std::move(changed);
  markDirty();
}

void GameSetupData::ChangeFaction(std::size_t seat, int step) {
  ConfigureGameUtils::ChangeFaction(EditSeats(), seat, step, config.Available);
}

void GameSetupData::ChangePlayerType(std::size_t seat, int step) {
  ConfigureGameUtils::ChangeOfflinePlayerType(EditSeats(), seat, step, Limits);
}

std::string GameSetupData::SeatTitle(std::size_t seat) const {
  const PlayerType type = seats.at(seat).type;
  // Only a human in the first seat is addressed as the user, and only if the setup doesn't take
  // names. Otherwise the type is part of the key, as in "playonline.CPUplayer.label".
  const bool isOwn = type == PlayerType::Human && seat == 0 && !TakesNames();
  return L::LT(isOwn ? "player.name.self" : "playonline." + EnumUtil::ToString(type) + "player.label");
}

std::string GameSetupData::Vacancy(std::size_t seat) const {
  return seats.at(seat).type == PlayerType::Off ? "setup.seat.vacant" : "";
}

std::string GameSetupData::DefaultName(std::size_t seat) const {
  // A seat without a default name gets an empty one.
  return seat < Limits.defaultPlayerNames.size() ? Limits.defaultPlayerNames[seat] : "";
}

bool SerializedMatchComponent::IsClientConfigurable() const {
  using namespace KavonMatchTypes;
  // The match must also bring options with at least one allowed faction, or there would be nothing
  // to choose.
  const std::string& type = Match->gameType;
  return Match->clientMatchOptions && !Match->clientMatchOptions->allowedFactions.empty() && type != ChallengeType &&
         type != TutorialType && type != AdvancedTutorialType;
}

void SerializedMatchComponent::ConfigurePlayer(std::size_t playerSlot, Factions faction, int aiLevel, std::string name,
                                               std::shared_ptr<TickwellConfig> tickwellConfig) {
  // Fills the list up to the slot: slot 2 of an empty list creates three players, and the first
  // two keep their defaults until they are configured.
  while (Match->kavonPlayers.size() <= playerSlot)
    Match->kavonPlayers.push_back(std::make_shared<KavonPlayerMatchInitData>());
  KavonPlayerMatchInitData& player = *Match->kavonPlayers[playerSlot];
  player.faction = faction;
  // An invalid faction means a random one, so the player also gets the list to draw from.
  if (faction == Factions::Invalid && Match->clientMatchOptions)
    player.allowedRandomFactions = Match->clientMatchOptions->allowedFactions;
  player.name = std::move(name);
  // A negative level marks a human, whose `aiLevel` is left as it was.
  player.isHuman = aiLevel < 0;
  if (!player.isHuman) player.aiLevel = aiLevel;
  player.accountID = AccountAtSeat(static_cast<int>(playerSlot));
  // The preference belongs to the user of this device, so it only applies to the first player.
  if (playerSlot == 0) player.advancedMode = KavonPrefs().AdvancedMode.Get();
  player.tickwellConfig = std::move(tickwellConfig);
  markDirty();
}

void SerializedMatchComponent::Configure(const GameSetupData& setup, bool cooperative) {
  Match->chosenMap = setup.Config().ChosenMap;
  // The map is kept both as a field and as an option in text form, and the two have to agree.
  Match->options[KavonGameOptions::ChosenMap] = EnumUtil::ToString(Match->chosenMap);
  if (cooperative) Match->SetCooperativeMode(true);

  // Counts players, while `at` counts seats, so that empty seats leave no gap. With Human, Off and
  // CPU, the computer in seat 2 becomes player 1. Default names still go by the seat.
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
        // The level 0 only serves to mark the player as not human.
        ConfigurePlayer(player++, seat.faction, 0, "", seat.tickwell.FromData(seat.faction));
        break;
      case PlayerType::Off:
        break;
    }
  }
}

}  // namespace client::menus
