#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

#include "client/menus/menus.h"
#include "foundation/util/ordered_map.h"

// What other players' programs have written about a game, as the lobby, the user's list and the notifications all read
// it: a value that makes no sense counts as missing.
namespace client::menus {

// The options of a game, or the metadata of a seat.
using TextMap = OrderedMap<std::string, std::string>;

// Empty for a key that isn't there.
std::string_view OptionIn(const TextMap& options, std::string_view key);
// Whether it says "true", in any letter case.
bool FlagIn(const TextMap& options, std::string_view key);
// One of KavonMatchTypes, or anything else.
std::string_view MatchTypeIn(const TextMap& options);
// None for a game without a limit.
std::optional<std::chrono::seconds> TurnTimerIn(const TextMap& options);

}  // namespace client::menus
