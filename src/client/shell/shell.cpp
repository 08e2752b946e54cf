#include "client/shell/shell.h"

#include "client/shell/settings/prefs.h"
#include "game/register.h"

namespace client::shell {

void RegisterShell() {
  RegisterGame();
  RegisterOnline();
  RegisterUi();
  RegisterSettings();
}

}  // namespace client::shell
