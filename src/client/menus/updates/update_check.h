#pragma once

#include "client/menus/menus.h"
#include "foundation/commands/command.h"

namespace client::menus {

// Asks "UpdateCheckURL" for the newest version. An update that must be installed is offered at once, and any other on
// the landing menu. Without an address or a valid answer, nothing is offered.
class PromptForUpdateCheck final : public Command {
 public:
  // This version may not be played any more, and the program is ending.
  bool Quits = false;

 private:
  Steps<Wait> execute() override;
};

}  // namespace client::menus
