#pragma once

namespace client::core {

// Registers the components of this folder.
void RegisterAssets();

}  // namespace client::core
