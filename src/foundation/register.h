#pragma once

namespace foundation {

// Makes this room's classes known to readers by their names. Must come before the first message is read; calling it
// again is harmless.
void RegisterFoundation();

}  // namespace foundation
