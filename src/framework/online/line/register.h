#pragma once

namespace framework::online {

// The components and messages of this folder.
void RegisterLine();

}  // namespace framework::online
