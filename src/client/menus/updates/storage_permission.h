#pragma once

#include "client/menus/menus.h"
#include "runtime/wait.h"

namespace client::menus {

// If the program is installed on storage that it may not write to, asks the user to allow that. This happens at each
// start, until they allow it or want no reminder. Does nothing if the program may write there.
Steps<Wait> PromptForAndroidExternalPermissions();

}  // namespace client::menus
