#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

#include "foundation/util/seeded_random.h"
#include "runtime/entropy.h"

namespace foundation {

// Shuffles the elements of a list from `startingIndex` to its end; those before it keep their places. The same seed
// gives the same order on every machine. Without a seed, the order is random.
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
