#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/util/ordered_map.h"
#include "game/setup/player_init_data.h"

// The lobby stores a game as a flat map of options. Each computer seat is one of these options:
//
//   AIPlayerMetadata.0 = 7;Bot;2;0;;0;9
//
// The fields are the faction, name and level, the difficulty, traits and character of an automated opponent, and the
// mask of the factions that the seat allows. Other players' programs read and write this, in any version, so the format
// must never change.
namespace game::PlayerMatchInitDataPacker {

using Seats = std::vector<std::shared_ptr<KavonPlayerMatchInitData>>;

// Returns one option for each seat, in order. Semicolons in names become commas, because semicolons separate the
// fields.
OrderedMap<std::string, std::string> PackPlayerMatchInitData(const Seats& seats);

// Reads an option into its seat. If the list is too short, computer seats are added. Returns false and changes nothing
// if this isn't the option of a seat. Also returns false if the value can't be read.
bool UnpackPlayerMatchInitData(Seats& seats, std::string_view key, std::string_view value);

// These pack and unpack the value of a single seat. An unpacked seat has a new account, and always a `tickwellConfig`,
// even if it had none when it was packed. If a field can't be read, the fields before it have been set all the same.
std::string PackPlayerMatchInitDatum(const KavonPlayerMatchInitData& seat);
bool UnpackPlayerMatchInitDatum(std::string_view value, KavonPlayerMatchInitData& seat);

}  // namespace game::PlayerMatchInitDataPacker
