#pragma once

namespace platform {

// Whether a window that is opened would be seen by somebody. Ask before there is a Platform.
bool HasDisplay();

}  // namespace platform
