#pragma once

namespace platform {

// Registers the components of this folder. Called by RegisterPlatform().
void RegisterAnimation();

}  // namespace platform
