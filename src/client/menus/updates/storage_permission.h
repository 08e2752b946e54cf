#pragma once

#include "client/menus/menus.h"
#include "runtime/wait.h"

namespace client::menus {

// Where the program lies on storage that it may not write to, asks the user to allow that: at each start, until they
// do or want no reminder. Anywhere else it ends at once.
Steps<Wait> PromptForAndroidExternalPermissions();

}  // namespace client::menus
