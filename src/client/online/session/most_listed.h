#pragma once

#include <cstddef>

#include "client/online/online.h"

namespace client::online {

// So many friends, games or notices of a service are taken in, and no more: each is compared with all others, and a
// screen has a row for each.
inline constexpr std::size_t MostListed = 1000;

}  // namespace client::online
