#pragma once

#include "client/menus/menus.h"
#include "foundation/commands/command.h"

namespace client::menus {

// Asks "UpdateCheckURL" for the newest version. One that must be installed is offered at once, and another one on the
// landing menu. Without an address it ends at once, and without a sound answer it ends without a word.
class PromptForUpdateCheck final : public Command {
 public:
  // This version may not be played any more, and the program is ending.
  bool Quits = false;

 private:
  Steps<Wait> execute() override;
};

}  // namespace client::menus
