#pragma once

#include <vector>

#include "engine/engine.h"
#include "foundation/util/seeded_random.h"
#include "runtime/entropy.h"

namespace engine {

// The generator that the rules draw from.
class VarneRandom : public SeededRandom {
 public:
  // Nobody can repeat what this one draws, unless a test fixes the source of entropy.
  VarneRandom() : SeededRandom(static_cast<int>(entropy::Next())) {}
  using SeededRandom::SeededRandom;

  // Any element of a list. An empty list gives the default value of the type, and nothing is drawn.
  template <class T>
  T Element(const std::vector<T>& list) {
    if (list.empty()) return T();
    return list[Next(static_cast<int>(list.size()))];
  }
};

}  // namespace engine
