#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "client/menus/setup/tickwell_config.h"
#include "game/setup/scenario_records.h"

// Who may sit where while a match is set up. Nothing here knows a screen.
//
// What the changes keep true: no faction sits twice, nor beside its automated version; the automated factions sit at
// the seats of the type Tickwell and nowhere else; the second Wendrik is never the only wanderer.

namespace client::menus {

// Preferences keep the number. A computer plays a faction by the rules that people do; an automated opponent is a
// faction with a script of its own.
VORN_ENUM(PlayerType, Human, CPU, Tickwell, Off);

struct PlayerSlot {
  PlayerType type = PlayerType::Human;
  // Invalid: one is drawn when the match starts.
  Factions faction = Factions::Invalid;
  bool factionLocked = false;
  bool playerTypeLocked = false;
  TickwellConfigData tickwell;
  // What a person has typed, or nothing.
  std::string humanName;

  friend bool operator==(const PlayerSlot&, const PlayerSlot&) = default;
};
using PlayerSlots = std::vector<PlayerSlot>;

// All factions that a set-up offers, in its order, and Invalid for a random one.
const std::vector<Factions>& AllAvailableFactions();
// Those of them that a person can play.
const std::vector<Factions>& PlayerFactions();
// All but the banned ones and their automated versions. The two wanderers are alike, so the first is banned only when
// both are. A random faction is always to be had.
std::vector<Factions> FactionsWithout(const std::vector<Factions>& banned);

namespace ConfigureGameUtils {

// None for a faction without such a version.
std::optional<Factions> ToTickwellFaction(Factions faction);
std::optional<Factions> FromTickwellFaction(Factions faction);

// What one of the seats could take if it were of this type, out of those that aren't banned. People and automated
// opponents may take what a computer has, unless its faction is locked.
std::vector<Factions> AvailableFactionsForPlayerType(PlayerType type, const PlayerSlots& seats, std::size_t seat,
                                                     const std::vector<Factions>& available = AllAvailableFactions());

// A seat takes the next faction that it can (`step` 1) or the one before (-1). A computer that had it gets another.
void ChangeFaction(PlayerSlots& seats, std::size_t seat, int step,
                   const std::vector<Factions>& available = AllAvailableFactions());

// The same for its type, within the preset's numbers of players. It keeps its faction, or that one's other version,
// where it can.
void ChangeOfflinePlayerType(PlayerSlots& seats, std::size_t seat, int step, const ClientMatchConfigData& limits);
// In the lobby only an automated opponent's faction is chosen beforehand.
void ChangeOnlinePlayerType(PlayerSlots& seats, std::size_t seat, int step, const std::vector<Factions>& available);

// Leaves a game of the lobby no banned faction, and no more seats than there are factions for. Where that changes
// anything, the last two seats are open to people again.
void ResolveBannedFactions(PlayerSlots& seats, const std::vector<Factions>& available);

// Makes the above true of seats that come from elsewhere, and brings them within the numbers. Earlier seats keep their
// factions.
void Repair(PlayerSlots& seats, const ClientMatchConfigData& limits);

// Whether the players could also stand together against the automated opponents.
bool CouldPlayCoop(const PlayerSlots& seats);

// Whether the factions can contest enough of the map for their number, with the best draw for the random seats. Reach
// says nothing of a match with an automated opponent.
bool HasEnoughReach(const PlayerSlots& seats, const std::vector<Factions>& available = AllAvailableFactions());

}  // namespace ConfigureGameUtils
}  // namespace client::menus
