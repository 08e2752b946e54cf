#pragma once

namespace game {

// Makes the classes of this room, and of those beneath, known to readers by their names. Must come before the first
// match; calling it again is harmless.
void RegisterGame();

}  // namespace game
