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

// Draws one of the keys, each as likely as its weight says. That takes one number of the generator, and the order of
// the map decides what it stands for. Where no weight is above zero the answer is an empty key; a negative total throws
// std::out_of_range.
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
