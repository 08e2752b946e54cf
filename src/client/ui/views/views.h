#pragma once

namespace client::ui {

// Registers the components of the folders entities, views, pools, moves and paths.
void RegisterViews();

}  // namespace client::ui
