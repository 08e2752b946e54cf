#pragma once

namespace framework::ui {

// The components of this folder.
void RegisterPublishedAssets();

}  // namespace framework::ui
