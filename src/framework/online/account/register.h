#pragma once

namespace framework::online {

// The components and messages of this folder.
void RegisterAccount();

}  // namespace framework::online
