#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

#include "foundation/util/seeded_random.h"
#include "runtime/entropy.h"

namespace foundation {

// Shuffles a list in place, from a position to its end; what stands before stays untouched. A seed gives the same order
// on every machine; without one the order is another each time.
template <class List>
void Shuffle(List& list, std::int32_t startingIndex = 0,
             std::int32_t seed = static_cast<std::int32_t>(runtime::entropy::Next())) {
  SeededRandom random(seed);
  for (std::int32_t open = static_cast<std::int32_t>(std::size(list)); startingIndex < open;) {
    const std::int32_t drawn = random.Next(startingIndex, open);
    --open;
    std::swap(list[drawn], list[open]);
  }
}

}  // namespace foundation
