#pragma once

namespace framework::menus {

// The components of this folder.
void RegisterCardsDialog();

}  // namespace framework::menus
