#pragma once

#include <cstdint>

#include "foundation/util/ordered_map.h"
#include "foundation/util/seeded_random.h"

namespace foundation {

// Adds up two maps of counts. The keys of the first come first.
template <class K>
OrderedMap<K, int> AddCounts(OrderedMap<K, int> counts, const OrderedMap<K, int>& more) {
  for (const auto& [key, count] : more) counts[key] += count;
  return counts;
}

// Returns a random key, where each key is as likely as its weight says. This draws one number from the generator, and
// the order of the map decides which key that number selects. Returns an empty key if no weight is above zero. Throws
// std::out_of_range if the total is negative.
template <class K>
K RollWeightedItem(const OrderedMap<K, int>& weights, SeededRandom& random) {
  std::int32_t total = 0;
  for (const auto& [key, weight] : weights) total += weight;
  std::int32_t roll = random.Next(total);
  for (const auto& [key, weight] : weights) {
    if (roll < weight) return key;
    roll -= weight;
  }
  return K();
}

}  // namespace foundation
