#pragma once

#include <memory>

#include "engine/engine.h"
#include "foundation/json/class_info.h"

namespace foundation {
class ReadOnlyAttributes;
}

namespace engine {

// An entry of the game log as it is stored and sent.
struct SerializedGameLog {
  std::shared_ptr<ReadOnlyAttributes> attributes;

  RECORD(SerializedGameLog);
};

}  // namespace engine
