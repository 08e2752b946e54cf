#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/util/ordered_map.h"
#include "game/setup/player_init_data.h"

// A game of the lobby travels as a flat map of options. Each of its computer seats is one of them:
//
//   AIPlayerMetadata.0 = 7;Bot;2;0;;0;9
//
// that is the faction, name and level, the difficulty, traits and character of an automated opponent, and the mask of
// the factions that chance may give to the seat. Other players' programs read and write this, in any version, so
// nothing of it may change.
namespace game::PlayerMatchInitDataPacker {

using Seats = std::vector<std::shared_ptr<KavonPlayerMatchInitData>>;

// The options of the seats, in their order. A semicolon in a name becomes a comma: it would end the name.
OrderedMap<std::string, std::string> PackPlayerMatchInitData(const Seats& seats);

// Reads an option into the seat that it stands for. Seats before it that are missing are filled in with computer seats.
// False, and the seats stay as they are, when it is no option of a seat; false too when its value can't be read.
bool UnpackPlayerMatchInitData(Seats& seats, std::string_view key, std::string_view value);

// The two for the value of a single seat. A seat that is read has a configuration of an automated opponent afterwards,
// whether it had one when it was packed or not, and a new account. What came before an unreadable part counts.
std::string PackPlayerMatchInitDatum(const KavonPlayerMatchInitData& seat);
bool UnpackPlayerMatchInitDatum(std::string_view value, KavonPlayerMatchInitData& seat);

}  // namespace game::PlayerMatchInitDataPacker
