#pragma once

namespace framework::ui {

// The components of this folder.
void RegisterCardViews();

}  // namespace framework::ui
