#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

#include "foundation/util/seeded_random.h"

namespace foundation {

// Shuffles a list in place, from a position to its end; what stands before stays untouched. A seed gives the same order
// on every machine.
template <class List>
void Shuffle(List& list, std::int32_t startingIndex = 0, std::int32_t seed = FreshSeed()) {
  SeededRandom random(seed);
  for (std::int32_t open = static_cast<std::int32_t>(std::size(list)); startingIndex < open;) {
    const std::int32_t drawn = random.Next(startingIndex, open);
    --open;
    std::swap(list[drawn], list[open]);
  }
}

}  // namespace foundation
