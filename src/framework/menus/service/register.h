#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterServiceNews();

}  // namespace framework::menus
