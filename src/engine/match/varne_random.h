#pragma once

#include <vector>

#include "engine/engine.h"
#include "foundation/util/seeded_random.h"
#include "runtime/entropy.h"

namespace engine {

// The random number generator that the rules use.
class VarneRandom : public SeededRandom {
 public:
  // Starts with a random seed, so its numbers can't be repeated unless somebody has called entropy::Fix().
  VarneRandom() : SeededRandom(static_cast<int>(entropy::Next())) {}
  using SeededRandom::SeededRandom;

  // Returns a random element of the list. If the list is empty, returns `T()` and draws no random number.
  template <class T>
  T Element(const std::vector<T>& list) {
    if (list.empty()) return T();
    return list[Next(static_cast<int>(list.size()))];
  }
};

}  // namespace engine
