#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterPublishedNews();

}  // namespace framework::menus
