#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "client/menus/setup/tickwell_config.h"
#include "game/setup/scenario_records.h"

// The rules on who may sit where while a match is set up. Nothing here depends on a screen.
//
// All changes keep these conditions: No faction sits twice, or together with its automated version. The automated
// factions sit at the seats of the type Tickwell, and only there. The second Wendrik needs the first or its automated
// version.

namespace client::menus {

// Preferences store these types by their numbers or names. A computer (CPU) plays a faction by the same rules as a
// person. An automated opponent (Tickwell) is a faction with a script of its own.
VORN_ENUM(PlayerType, Human, CPU, Tickwell, Off);

struct PlayerSlot {
  PlayerType type = PlayerType::Human;
  // Invalid means a random faction, which is drawn when the match starts.
  Factions faction = Factions::Invalid;
  bool factionLocked = false;
  bool playerTypeLocked = false;
  TickwellConfigData tickwell;
  // The name that a person has typed, or empty.
  std::string humanName;

  friend bool operator==(const PlayerSlot&, const PlayerSlot&) = default;
};
using PlayerSlots = std::vector<PlayerSlot>;

// Returns all factions that a set-up offers, in its order, and then Invalid for a random one.
const std::vector<Factions>& AllAvailableFactions();
// Returns those of AllAvailableFactions() that a person can play.
const std::vector<Factions>& PlayerFactions();
// Returns all factions but the banned ones and their automated versions. The result always contains Invalid, which
// stands for a random faction. For the two wanderers, only the number of bans matters: if one of them is banned,
// SecondWendrik is left out, whichever it was. If both are banned, both are left out.
std::vector<Factions> FactionsWithout(const std::vector<Factions>& banned);

namespace ConfigureGameUtils {

// ToTickwellFaction() converts an ordinary faction to its automated version, and FromTickwellFaction() does the
// opposite. Both return nullopt if that isn't possible.
std::optional<Factions> ToTickwellFaction(Factions faction);
std::optional<Factions> FromTickwellFaction(Factions faction);

// Returns the factions that a seat could take if it were of this type, out of the `available` ones. A seat of the type
// Human or Tickwell may also take the faction of a CPU seat, unless it is locked there.
std::vector<Factions> AvailableFactionsForPlayerType(PlayerType type, const PlayerSlots& seats, std::size_t seat,
                                                     const std::vector<Factions>& available = AllAvailableFactions());

// Gives a seat the next faction that it can take (`step` 1), or the previous one (-1). If a computer had this faction,
// it gets another one.
void ChangeFaction(PlayerSlots& seats, std::size_t seat, int step,
                   const std::vector<Factions>& available = AllAvailableFactions());

// Changes the type of a seat to the next one (`step` 1) or the previous one (-1). Skips types that aren't possible, for
// example because the preset limits the number of people.
//
// If possible, the seat keeps its faction. Some factions exist in two versions: one for automated opponents, and one
// for everybody else. If necessary, the seat gets the other version.
void ChangeOfflinePlayerType(PlayerSlots& seats, std::size_t seat, int step, const ClientMatchConfigData& limits);
// Like ChangeOfflinePlayerType(), but for a game of the lobby. There the seat gets a random faction, unless its new
// type is an automated opponent.
void ChangeOnlinePlayerType(PlayerSlots& seats, std::size_t seat, int step, const std::vector<Factions>& available);

// Adapts the seats of a game of the lobby after the available factions have changed.
//
// - The first two seats stay open. If such a seat has a banned faction, it gets a random one.
// - The other seats are closed if there aren't enough factions for them.
// - The remaining seats are reset, so that any person can join there, unless two things are true: no seat had a banned
//   faction, and there are either more factions than seats or exactly as many factions as open seats.
void ResolveBannedFactions(PlayerSlots& seats, const std::vector<Factions>& available);

// Corrects seats that were read from the preferences, so that they fulfill the conditions at the top of this file, and
// the preset's limits. Of two seats with the same faction, the earlier one keeps it.
void Repair(PlayerSlots& seats, const ClientMatchConfigData& limits);

// Returns whether the players could also play together against the automated opponents.
bool CouldPlayCoop(const PlayerSlots& seats);

// Returns whether the factions have enough reach (see FactionUtils) for the number of players, if the random seats draw
// the best ones. Always returns true if there is an automated opponent, because this rule doesn't apply then.
bool HasEnoughReach(const PlayerSlots& seats, const std::vector<Factions>& available = AllAvailableFactions());

}  // namespace ConfigureGameUtils
}  // namespace client::menus
