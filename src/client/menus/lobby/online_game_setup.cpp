/*
 * Holds the choices for a new lobby game and turns them into a CreateLobbyGame message. The
 * constructor sets up four partly locked seats and passes the config through SetConfig(), which
 * fits the seats to it. ChangePlayerType() and later SetConfig() calls edit the same seat list.
 * Request() reads the seats and the config without changing them, counts people and computers
 * separately, and writes most settings as text options.
 */
#include "client/menus/lobby/online_game_setup.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "client/menus/lobby/pending_game.h"
#include "foundation/util/text.h"
#include "game/setup/game_options.h"
#include "game/setup/player_match_init_data_packer.h"

namespace client::menus {
namespace {

PlayerSlots seatsForFourPeople() {
  // Leaves open only the creator's faction and the types of the last two seats.
  return {{.playerTypeLocked = true},
          {.factionLocked = true, .playerTypeLocked = true},
          {.factionLocked = true},
          {.factionLocked = true}};
}

// Two people, one computer and one seat that is off give a single entry, because people are only
// counted in the request.
PlayerMatchInitDataPacker::Seats nonHumansOf(const GameSetupData& setup) {
  PlayerMatchInitDataPacker::Seats players;
  for (const PlayerSlot& seat : setup.Seats()) {
    if (seat.type == PlayerType::Human || seat.type == PlayerType::Off) continue;
    KavonPlayerMatchInitData& player = *players.emplace_back(std::make_shared<KavonPlayerMatchInitData>());
    player.faction = seat.faction;
    player.aiLevel = seat.type == PlayerType::CPU ? setup.Config().AILevel : 0;
    // Without a faction of its own, the computer may draw any that players can have.
    if (seat.faction == Factions::Invalid) player.allowedRandomFactions = PlayerFactions();
    if (seat.type == PlayerType::Tickwell) player.tickwellConfig = seat.tickwell.FromData(seat.faction);
  }
  return players;
}

// Returns the banned factions. They include those that aren't released, so the option is never empty.
std::string bannedOptionOf(const KavonMatchConfigData& config) {
  std::vector<int> banned;
  // Writes enum numbers, not names: if the values 2 and 5 are unavailable, the option is "2,5".
  for (const Factions faction : EnumUtil::Values<Factions>())
    if (std::ranges::count(config.Available, faction) == 0) banned.push_back(static_cast<int>(faction));
  return JoinString(banned, ",");
}

}  // namespace

// The base starts without a config, so that SetConfig() can adapt the seats that were just
// created.
OnlineGameSetup::OnlineGameSetup(KavonMatchConfigData config) : GameSetupData(seatsForFourPeople(), {}) {
  SetConfig(std::move(config));
}

void OnlineGameSetup::SetConfig(KavonMatchConfigData changed) {
  GameSetupData::SetConfig(std::move(changed));
  PlayerSlots& seats = EditSeats();
  // Turning random factions on discards the creator's choice. Turning them off only unlocks the
  // seat and doesn't bring the choice back.
  seats[0].factionLocked = Config().RandomFactions;
  if (Config().RandomFactions) seats[0].faction = Factions::Invalid;
  ConfigureGameUtils::ResolveBannedFactions(seats, Config().Available);
}

// The first two seats have locked types, so a call for them changes nothing. `seat` must be below
// four.
void OnlineGameSetup::ChangePlayerType(std::size_t seat, int step) {
  if (!Seats()[seat].playerTypeLocked)
    ConfigureGameUtils::ChangeOnlinePlayerType(EditSeats(), seat, step, Config().Available);
}

std::string OnlineGameSetup::Vacancy(std::size_t seat) const {
  const PlayerSlot& slot = Seats().at(seat);
  // A seat that is off but can still be changed gets the base class's text instead.
  if (slot.type == PlayerType::Off && slot.playerTypeLocked) return "create.game.seat.closed";
  return slot.type == PlayerType::Human && seat > 0 ? "create.game.seat.open" : GameSetupData::Vacancy(seat);
}

std::shared_ptr<CreateLobbyGame> OnlineGameSetup::Request(const std::string& screenName, bool advancedMode,
                                                          bool cooperative) const {
  const KavonMatchConfigData& config = Config();
  const PlayerMatchInitDataPacker::Seats nonHumans = nonHumansOf(*this);
  const auto request = std::make_shared<CreateLobbyGame>();
  request->name = screenName + "'s Game";
  request->numberOfAIPlayers = static_cast<int>(nonHumans.size());
  request->numberOfPlayers = static_cast<int>(std::ranges::count(Seats(), PlayerType::Human, &PlayerSlot::type));
  request->matchType = config.MatchType;
  request->password = config.Password;
  request->playerMetadata = PlayerMetadataFor(Seats()[0].faction, advancedMode);

  auto& options = request->options;
  options[KavonGameOptions::ChosenMap] = EnumUtil::ToString(config.ChosenMap);
  options[KavonGameOptions::RandomFactions] = TrueOrFalse(config.RandomFactions);
  options[KavonGameOptions::BannedFactions] = bannedOptionOf(config);
  options[KavonGameOptions::AIDifficulty] = std::to_string(config.AILevel);
  options[KavonGameOptions::Timers] = std::to_string(config.TurnTimer.value().count());
  // Without a Tickwell seat the key is left out, rather than sent as false.
  if (std::ranges::count(Seats(), PlayerType::Tickwell, &PlayerSlot::type) > 0)
    options[KavonGameOptions::CoopMode] = TrueOrFalse(cooperative);
  for (const auto& [key, value] : PlayerMatchInitDataPacker::PackPlayerMatchInitData(nonHumans)) options[key] = value;
  return request;
}

}  // namespace client::menus
