#pragma once

#include "client/match/selection/prompt_commands.h"

// Commands for questions that a player of any faction may be asked. A few commands for questions of certain factions
// are here, too, because they need no views of their own.

namespace client::match {

// Shows a prompt in which the player chooses one of several cards, such as a new leader. Node() offers the cards as its
// Buttons(), and its Kind() selects the template of the prompt.
class ArchetypeRevealSelectionCommand : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 protected:
  void enterNode() override;
};

void RegisterCommonCommands();

}  // namespace client::match
