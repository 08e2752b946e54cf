/*
 * Turns an option's comma-separated text into factions, in the order in which each is first named.
 */
#include "game/setup/game_options.h"

#include <algorithm>

#include "foundation/util/text.h"
#include "runtime/log.h"

namespace game {

std::vector<Factions> ReadBannedFactions(std::string_view value) {
  std::vector<Factions> banned;
  for (std::string_view piece : Split(value, ',')) {
    if (piece.empty()) continue;
    const std::optional<int> number = TryParseNumber<int>(piece);
    // A piece that parses as a number is looked up only as a number; only other text is tried as a
    // name.
    if (const auto faction = number ? EnumUtil::TryFromInt<Factions>(*number) : EnumUtil::TryParse<Factions>(piece)) {
      if (std::ranges::find(banned, *faction) == banned.end()) banned.push_back(*faction);
    } else {
      LogError("The option \"{}\" names an unknown faction: {}", KavonGameOptions::BannedFactions, piece);
    }
  }
  return banned;
}

}  // namespace game
