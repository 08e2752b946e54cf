#pragma once

namespace platform {

// Registers the components of this folder, for scene files.
void RegisterWidgets();

}  // namespace platform
