#pragma once

#include "client/match/selection/prompt_commands.h"

// The commands of steps that any faction may be asked, and of the wanderer's that need no looks of their own.

namespace client::match {

// The buttons of the step are cards, such as leaders, of which one must be chosen. The step's kind is the flavour of
// the prompt.
class ArchetypeRevealSelectionCommand : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 protected:
  void enterNode() override;
};

void RegisterCommonCommands();

}  // namespace client::match
