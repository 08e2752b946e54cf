#pragma once

namespace framework::online {

// The components and messages of this folder.
void RegisterService();

}  // namespace framework::online
