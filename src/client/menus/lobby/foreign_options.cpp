/*
 * Looks up options by key and converts them, with empty text, false or nullopt for what is missing
 * or can't be read.
 */
#include "client/menus/lobby/foreign_options.h"

#include <cstdint>

#include "foundation/util/text.h"
#include "game/setup/game_options.h"

namespace client::menus {

std::string_view OptionIn(const TextMap& options, std::string_view key) {
  const std::string* value = options.Find(key);
  // The view points into the map's own string, so it mustn't outlive that entry.
  return value ? *value : std::string_view();
}

bool FlagIn(const TextMap& options, std::string_view key) { return LowerCase(OptionIn(options, key)) == "true"; }

std::string_view MatchTypeIn(const TextMap& options) { return OptionIn(options, "matchType"); }

std::optional<std::chrono::seconds> TurnTimerIn(const TextMap& options) {
  const auto seconds = TryParseNumber<std::uint32_t>(OptionIn(options, KavonGameOptions::Timers));
  // An empty optional compares less than 0, so unreadable text and "0" both mean no limit, while
  // "90" gives 90 seconds.
  return seconds > 0u ? std::optional(std::chrono::seconds(*seconds)) : std::nullopt;
}

}  // namespace client::menus
