#pragma once

namespace game {

// Registers the classes of `game`, `engine` and `foundation`, so that they can be read from JSON by their names. Must
// be called before the first match is created; calling it again is harmless.
void RegisterGame();

}  // namespace game
