#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

#include "client/menus/menus.h"
#include "foundation/util/ordered_map.h"

// Reads what other players' programs have written about a game. A flag or a timer that makes no sense counts as
// missing. The lobby, the list of the user's matches and the notifications all use this.
namespace client::menus {

// The options of a game, or the metadata of a seat.
using TextMap = OrderedMap<std::string, std::string>;

// Empty for a key that isn't there.
std::string_view OptionIn(const TextMap& options, std::string_view key);
// Returns whether the value is "true", in upper or lower case.
bool FlagIn(const TextMap& options, std::string_view key);
// Returns the match type. This should be one of KavonMatchTypes, but may be any text.
std::string_view MatchTypeIn(const TextMap& options);
// Returns nullopt for a game without a limit.
std::optional<std::chrono::seconds> TurnTimerIn(const TextMap& options);

}  // namespace client::menus
