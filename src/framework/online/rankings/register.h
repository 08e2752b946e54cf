#pragma once

namespace framework::online {

// The messages of this folder.
void RegisterRankings();

}  // namespace framework::online
