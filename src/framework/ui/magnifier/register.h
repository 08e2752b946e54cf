#pragma once

namespace framework::ui {

// The components of this folder.
void RegisterMagnifier();

}  // namespace framework::ui
