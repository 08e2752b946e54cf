#pragma once

#include <cstddef>

#include "client/core/core.h"

namespace client::core {

// The maximum number of friends, games or notifications that are kept from a service. Only for the user's own games in
// the lobby, the limit is higher. More of them would make the game slow, because each new one is compared with all
// others, and each gets a row on the screen. No list on the screen shows more rows than this, even if its contents
// don't come from a service.
inline constexpr std::size_t MostListed = 1000;

}  // namespace client::core
