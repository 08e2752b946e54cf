#pragma once

namespace platform {

// Returns whether anybody would see a window that is opened. Call this before there is a Platform.
bool HasDisplay();

}  // namespace platform
