#pragma once

namespace platform {

// Registers the components of this folder. RegisterPlatform() does it.
void RegisterAnimation();

}  // namespace platform
