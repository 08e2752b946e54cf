#pragma once

#include <memory>

#include "engine/engine.h"

namespace engine {
class Action;
class Event;
std::shared_ptr<Action> Until(std::shared_ptr<Action> action, Event event);
}  // namespace engine

// Opens the rooms beneath for the whole of this one.

namespace game {
using namespace engine;
using engine::Event;  // not those of the runtime
using engine::Until;
}  // namespace game
