#pragma once

namespace engine {

// Makes the classes of this room, and of those beneath, known to readers by their names. Must come before the first
// match; calling it again is harmless.
void RegisterEngine();

}  // namespace engine
