#pragma once

#include <memory>

#include "engine/engine.h"

namespace engine {
class Action;
class Event;
std::shared_ptr<Action> Until(std::shared_ptr<Action> action, Event event);
}  // namespace engine

// Makes all names of the namespaces `engine`, `foundation` and `runtime` available in the whole namespace `game`.

namespace game {
using namespace engine;
using engine::Event;  // not runtime::Event
using engine::Until;
}  // namespace game
