#pragma once

#include <string>

#include "client/match/match.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "game/enums.h"
#include "runtime/component.h"

namespace client::match {

// For a button that shows the cards of a pile which everybody may look at, such as the lost souls.
class RevealCardPileButton final : public Component {
 public:
  // None: it is a pile of the playmat.
  Factions playerFaction = Factions::Invalid;
  std::string pileName;
  // Chooses the prompt's template.
  std::string promptFlavor;

  // Does nothing while they are shown.
  void Event_OnReveal();

  // What shows them, or last did.
  CommandPtr ShowPrompt;

  RECORD(RevealCardPileButton);
};

}  // namespace client::match
