#pragma once

namespace framework::ui {

// The components of this folder.
void RegisterPaths();

}  // namespace framework::ui
