#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterMenuDialogs();

}  // namespace framework::menus
