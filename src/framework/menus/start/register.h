#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterStart();

}  // namespace framework::menus
