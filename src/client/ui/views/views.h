#pragma once

namespace client::ui {

// The components of entities/, views/, pools/, moves/ and paths/.
void RegisterViews();

}  // namespace client::ui
