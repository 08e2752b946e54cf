#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterOptions();

}  // namespace framework::menus
