#pragma once

namespace framework::ui {

// The components of this folder.
void RegisterDialogs();

}  // namespace framework::ui
