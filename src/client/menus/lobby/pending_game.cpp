/*
 * Turns the service's record of a lobby game into a config and four seats, and keeps them current.
 * UpdateWith() takes in each record: it replaces the old one, derives the config, and then
 * rebuilds the seats, with people first, computers next and unused seats last. A faction that the
 * user picks before joining lives only in the seats, so it is carried over from the old ones. The
 * faction checks, seat titles and closing message all read the state that the last update left.
 * Player factions that can't be read count as random.
 */
#include "client/menus/lobby/pending_game.h"

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <utility>

#include "client/menus/lobby/foreign_options.h"
#include "client/online/account/account_provider.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/settings/constants.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/seeded_random.h"
#include "foundation/util/text.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/packer_utils.h"
#include "game/setup/player_match_init_data_packer.h"
#include "game/setup/random_faction_solver.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

constexpr int seatCount = KavonConstants::MaxMatchPlayers;
constexpr double longestMoment = 1;  // in seconds

bool holds(const std::vector<Factions>& factions, Factions faction) {
  return std::ranges::count(factions, faction) > 0;
}

KavonMatchConfigData configIn(const KVLPendingGameMetadata& record) {
  const auto option = [&](std::string_view key) { return OptionIn(record.options, key); };
  KavonMatchConfigData config;
  config.SetLive(record.matchType == KavonMatchTypes::LiveType);
  config.HasPassword = record.hasPassword;
  config.CoopMode = FlagIn(record.options, KavonGameOptions::CoopMode);
  config.RandomFactions = FlagIn(record.options, KavonGameOptions::RandomFactions);
  // Any other map name leaves the default map in place.
  if (option(KavonGameOptions::ChosenMap) == KavonConstants::MapNames::Winter) config.ChosenMap = MapLayout::Winter;

  config.TurnTimer = TurnTimerIn(record.options);
  // A missing or unreadable level becomes -1. The default level stays unless the number is one of
  // AIDifficultyLevels.
  const int level = TryParseNumber<int>(option(KavonGameOptions::AIDifficulty)).value_or(-1);
  if (EnumUtil::TryFromInt<KavonConstants::AIDifficultyLevels>(level)) config.AILevel = level;
  // bannedOptionOf() lists every faction value that isn't available, which may include the random
  // one. That value isn't a ban, so it is skipped.
  for (const Factions banned : ReadBannedFactions(option(KavonGameOptions::BannedFactions)))
    if (banned != FactionUtils::RandomFaction) std::erase(config.Available, banned);
  return config;
}

Factions factionOf(const AccountIDUsernameMetadata& player, GameID game) {
  const std::string* name = player.metadata.Find(KavonGameOptions::Faction);
  // A missing entry is normal: PlayerMetadataFor() leaves it out for a random faction.
  if (!name) return FactionUtils::RandomFaction;
  const std::optional<Factions> faction = EnumUtil::TryParse<Factions>(*name);
  // A name can be a valid enum value and still not be a faction for players. That is logged and
  // treated as random, too.
  if (faction && (faction == FactionUtils::RandomFaction || holds(PlayerFactions(), *faction))) return *faction;
  LogError("PendingGameData got a bad Faction enum in player metadata: {} {} {} {}", *name, player.username,
           player.accountID.ToString(), game.ToString());
  return FactionUtils::RandomFaction;
}

// Returns the computers' seats: as many as the record says, even if its options describe fewer or more.
PlayerSlots computerSeatsIn(const KVLPendingGameMetadata& record) {
  PlayerMatchInitDataPacker::Seats packed;
  for (const auto& [key, value] : record.options)
    if (key.starts_with(KavonGameOptions::AIPlayerMetadata) &&
        !PlayerMatchInitDataPacker::UnpackPlayerMatchInitData(packed, key, value))
      LogError("Could not deserialize a KavonPlayerMatchInitData for a non-human player!");
  // The count is clamped, so 6 gives four seats and -1 gives none. Each seat starts as a plain
  // computer without details.
  PlayerSlots seats(std::clamp(record.aiPlayerCount, 0, seatCount), {.type = PlayerType::CPU});
  if (packed.size() > seats.size())
    LogError("Non-human player metadata and counts are mismatched. Tickwell configuration will not function");

  // With a count of 3 and one packed entry, the last two seats stay plain computers. With a count
  // of 1 and two entries, the second entry is ignored.
  for (std::size_t at = 0; at < std::min(seats.size(), packed.size()); ++at) {
    const KavonPlayerMatchInitData& computer = *packed[at];
    if (holds(AllAvailableFactions(), computer.faction)) seats[at].faction = computer.faction;
    if (!FactionUtils::IsTickwellFaction(computer.faction)) continue;
    // The faction alone makes this a Tickwell seat. Its configuration may be missing, and then the
    // slot keeps its default one.
    seats[at].type = PlayerType::Tickwell;
    if (computer.tickwellConfig)
      seats[at].tickwell = TickwellConfigData::Of(*computer.tickwellConfig, computer.faction);
  }
  return seats;
}

}  // namespace

// Writes either the chosen faction or the set of factions to draw from, never both. factionOf()
// and randomFactionsOf() read these entries back.
TextMap PlayerMetadataFor(Factions faction, bool advancedMode) {
  TextMap metadata;
  if (faction == FactionUtils::RandomFaction)
    metadata[KavonGameOptions::AllowedRandomFactions] = PackerUtils::EnumCollectionToInt32HexString(PlayerFactions());
  else
    metadata[KavonGameOptions::Faction] = EnumUtil::ToString(faction);
  if (advancedMode) metadata[KavonGameOptions::AdvancedMode] = "true";
  return metadata;
}

PendingGameData::PendingGameData(KVLPendingGameMetadata record, AccountID user) : GameSetupData({}, {}), user(user) {
  UpdateWith(std::move(record));
}

void PendingGameData::UpdateWith(KVLPendingGameMetadata newRecord) {
  // Must be read first, because both the record and the seats are replaced below.
  const Factions chosen = OwnSeat() ? Seats()[*OwnSeat()].faction : FactionUtils::RandomFaction;
  const auto creator = std::ranges::find(record.playersInGame, record.creatorID, &AccountIDUsernameMetadata::accountID);
  // Compares the old record with the new one, so this is true only for the update in which the
  // creator disappears. The next update clears `leftByCreator` again.
  const bool hasLeft = creator != record.playersInGame.end() && !newRecord.IsPlayerInGame(record.creatorID);
  // `creator` points into the old record, so the name has to be taken before that is overwritten.
  leftByCreator = hasLeft ? ShownName(creator->username) : "";
  updatedAt = Clock::Main().RealTime();
  record = std::move(newRecord);
  std::vector<AccountIDUsernameMetadata>& players = record.playersInGame;
  if (players.size() > seatCount) players.resize(seatCount);
  // People who have joined always get a seat, even if the record allows fewer: three players and a
  // maximum of 2 give three seats.
  humanSeats = std::max<std::size_t>(players.size(), std::clamp(record.maximumPlayerSessionCount, 0, seatCount));
  if (!players.empty()) title = L::LT("playonline.availablegames.game", {ShownName(players[0].username)});
  // Comes before the seats are built, because the choice of the user's faction below depends on
  // the new config.
  SetConfig(configIn(record));

  PlayerSlots seats(humanSeats);
  for (std::size_t at = 0; at < players.size(); ++at) seats[at].faction = factionOf(players[at], record.gameID);
  for (PlayerSlot& computer : computerSeatsIn(record)) seats.push_back(std::move(computer));
  // Fills up to four seats or cuts off the excess: three seats for people and two computers lose
  // the last computer.
  seats.resize(seatCount, {.type = PlayerType::Off});
  for (PlayerSlot& seat : seats) seat.factionLocked = seat.playerTypeLocked = true;

  // Keeps the faction that the user has chosen while others come and go, unless it is no longer available.
  if (const auto own = OwnSeat(); own && !AlreadyInGame() && !Config().RandomFactions) {
    seats[*own].factionLocked = false;
    if (holds(ConfigureGameUtils::AvailableFactionsForPlayerType(PlayerType::Human, seats, *own, Config().Available),
              chosen))
      seats[*own].faction = chosen;
    else if (chosen != FactionUtils::RandomFaction)
      factionLostAt = updatedAt;
  }
  EditSeats() = std::move(seats);
}

// Compares when the press began, not when it ended. If the faction was lost at 12.0, a press begun
// at 12.8 still counts, but one begun at 13.2 doesn't.
bool PendingGameData::HasJustLostFaction() const {
  return factionLostAt && platform::PressStartTime() < *factionLostAt + longestMoment;
}

void PendingGameData::CloseMatch() {
  closed = true;
  // The creator counts as having called the game off if it closes within a second of the update in
  // which they left. With that update at 50.0, closing at 50.4 qualifies and closing at 51.5
  // doesn't.
  calledOff = !leftByCreator.empty() && Clock::Main().RealTime() < updatedAt + longestMoment;
  markDirty();
}

LocalizedString PendingGameData::WhyClosed() const {
  // While the game is still open, the creator's departure is enough for the second message. Once
  // it has closed, `calledOff` decides.
  if (leftByCreator.empty() || (closed && !calledOff)) return "dialogmessages.lobbyended.message";
  return {"lobby.calledoff", {AsPlainText(leftByCreator)}};
}

bool PendingGameData::IsCreator() const {
  return !record.playersInGame.empty() && record.playersInGame[0].accountID == user;
}

std::optional<std::size_t> PendingGameData::OwnSeat() const {
  const auto& players = record.playersInGame;
  // For a user who hasn't joined, the search ends at the number of players, which is the first
  // free seat. With two of three seats taken that is seat 2; with all three taken there is none.
  const std::size_t seat = std::ranges::find(players, user, &AccountIDUsernameMetadata::accountID) - players.begin();
  return seat < humanSeats ? std::optional(seat) : std::nullopt;
}

bool PendingGameData::EnoughFactionsLeft() const {
  const std::optional<std::size_t> own = OwnSeat();
  if (!own) return false;
  const auto seatsWith = [this](Factions faction) {
    return std::ranges::count(Seats(), faction, &PlayerSlot::faction);
  };
  const Factions chosen = Seats()[*own].faction;
  // Two seats can't share a faction, so a choice that someone else also holds fails at once.
  if (chosen != FactionUtils::RandomFaction && seatsWith(chosen) > 1) return false;

  RandomFactionSolver::Request request{.wendrikInGameYet = seatsWith(Factions::Wendrik) > 0};
  // Covers the people who have joined and the user's own seat, even before they join. Seats still
  // open to others are left out, and computers come after `humanSeats`.
  for (std::size_t seat = 0; seat < humanSeats; ++seat)
    if (!isOpenToOthers(seat) && Seats()[seat].faction == FactionUtils::RandomFaction)
      request.allowedRandomFactions.push_back(randomFactionsOf(seat));
  // The seed decides which solution is found, but not whether there is one.
  SeededRandom anyChance(1);
  // If nobody draws a faction there is nothing to solve, and the solver isn't called.
  return request.allowedRandomFactions.empty() ||
         RandomFactionSolver::AssignFactionsToRandomPlayers(anyChance, request).level !=
             RandomFactionSolver::SuccessLevel::NoSolution;
}

// Returns the factions that this seat's player allows, without those that are banned or taken.
std::vector<Factions> PendingGameData::randomFactionsOf(std::size_t seat) const {
  // Only joined players have metadata. The user's prospective seat has no mask and so allows all
  // player factions.
  const std::string* mask = seat < JoinedCount()
                                ? record.playersInGame[seat].metadata.Find(KavonGameOptions::AllowedRandomFactions)
                                : nullptr;
  std::vector<Factions> factions =
      mask ? PackerUtils::Int32HexStringToEnumCollection<Factions>(*mask) : PlayerFactions();
  std::erase_if(factions, [this](Factions faction) {
    const auto takesIt = [&](const PlayerSlot& other) {
      // A Tickwell seat also takes the player faction that its own faction corresponds to.
      return other.faction == faction || ConfigureGameUtils::FromTickwellFaction(other.faction) == faction;
    };
    return !holds(PlayerFactions(), faction) || !holds(Config().Available, faction) ||
           std::ranges::any_of(Seats(), takesIt);
  });
  return factions;
}

void PendingGameData::ChangeFaction(std::size_t seat, int step) {
  PlayerSlots changed = Seats();
  ConfigureGameUtils::ChangeFaction(changed, seat, step, Config().Available);
  // The change may affect other seats as well, but the user may only change their own.
  EditSeats()[seat] = changed[seat];
  // The user has now made a new choice, so the loss of the old one no longer matters.
  factionLostAt.reset();
}

bool PendingGameData::isOpenToOthers(std::size_t seat) const {
  // With one player joined and three seats for people, a user who hasn't joined would get seat 1,
  // which leaves only seat 2 open. If the user is that one player, seats 1 and 2 are open.
  return seat >= JoinedCount() && seat < humanSeats && seat != OwnSeat();
}

std::string PendingGameData::SeatTitle(std::size_t seat) const {
  // Checked before the own seat, so users see their name there once they have joined.
  if (seat < JoinedCount())
    return L::LT("playonline.joinedplayer.label", {ShownName(record.playersInGame[seat].username)});
  if (seat == OwnSeat()) return L::LT("playonline.prospectiveplayer.label");
  return isOpenToOthers(seat) ? L::LT("playonline.waitingplayer.label") : GameSetupData::SeatTitle(seat);
}

std::string PendingGameData::Vacancy(std::size_t seat) const {
  return isOpenToOthers(seat) ? "waitingforplayers.seat.free" : GameSetupData::Vacancy(seat);
}

}  // namespace client::menus
