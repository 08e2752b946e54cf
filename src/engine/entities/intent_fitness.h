#pragma once

#include <string>

#include "engine/engine.h"
#include "foundation/json/class_info.h"

namespace engine {

// How well an intention of a computer player fits the current situation.
struct IntentFitness {
  std::string intent;
  int fitness = 0;

  RECORD(IntentFitness);
};

}  // namespace engine
