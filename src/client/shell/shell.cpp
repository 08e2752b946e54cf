#include "client/shell/shell.h"

#include "game/register.h"

namespace client::shell {

void RegisterShell() {
  RegisterGame();
  RegisterOnline();
  RegisterUi();
}

}  // namespace client::shell
