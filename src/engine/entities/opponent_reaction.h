#pragma once

#include <string>

#include "engine/engine.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

namespace engine {

// A reaction that a player has yet to make.
struct OpponentReaction {
  EntityID ability;
  EntityID source;
  int amount = 0;
  EntityID card;

  std::string ToString() const { return "[OpponentReaction ability=" + ability.ToString() + "]"; }
  RECORD(OpponentReaction);
};

}  // namespace engine
