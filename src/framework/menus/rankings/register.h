#pragma once

namespace framework::menus {

// The dialogs of this folder.
void RegisterRankingDialogs();

}  // namespace framework::menus
