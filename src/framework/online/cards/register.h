#pragma once

namespace framework::online {

// The components and messages of this folder.
void RegisterCardData();

}  // namespace framework::online
