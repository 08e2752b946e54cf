#pragma once

namespace engine {

// Registers the classes of `engine` and `foundation` by name, so that objects of these classes can be read from JSON.
// Must be called before the first match is created; calling it again is harmless.
void RegisterEngine();

}  // namespace engine
