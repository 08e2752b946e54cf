#pragma once

namespace client::ui {

// Makes the components of this folder known to scene files. Calling it again is harmless.
void RegisterUi();

}  // namespace client::ui
