#pragma once

namespace foundation {

// Registers the classes of this library, so that readers can find them by name. Must be called before the first message
// is read; calling it again is harmless.
void RegisterFoundation();

}  // namespace foundation
