#pragma once

#include <memory>
#include <string>

#include "client/match/sequences/reveals.h"
#include "foundation/json/class_info.h"
#include "game/enums.h"
#include "runtime/component.h"

namespace client::match {

// For a button that shows the cards of a pile that everybody may look at, such as the lost souls.
class RevealCardPileButton final : public Component {
 public:
  // The player who has the pile. Invalid stands for the playmat.
  Factions playerFaction = Factions::Invalid;
  std::string pileName;
  // Chooses the prompt's template.
  std::string promptFlavor;

  // Shows the cards. If they are still open or put aside, closes them first, because they may have changed.
  void Event_OnReveal();

  // The command that shows the cards, or showed them last.
  std::shared_ptr<RevealCommand> ShowPrompt;

  RECORD(RevealCardPileButton);
};

}  // namespace client::match
