#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterHome();

}  // namespace framework::menus
