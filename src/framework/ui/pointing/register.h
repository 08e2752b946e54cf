#pragma once

namespace framework::ui {

// The components of this folder.
void RegisterPointing();

}  // namespace framework::ui
