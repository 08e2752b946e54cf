#pragma once

#include <cstddef>

#include "client/core/core.h"

namespace client::core {

// So many friends, games or notices of a service are taken in, and no more: each is compared with all others, and a
// screen has a row for each. No list shows more rows, wherever they come from.
inline constexpr std::size_t MostListed = 1000;

}  // namespace client::core
