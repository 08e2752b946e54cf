/*
 * Shows a pile's cards through a command that the button keeps, so that the next press can close
 * it.
 */
#include "client/match/hud/reveal_button.h"

#include <vector>

#include "foundation/commands/command_util.h"
#include "platform/scene/scene_json.h"

namespace client::match {

void RevealCardPileButton::Event_OnReveal() {
  // Null before the first press. Closing comes first because the next line replaces the pointer.
  if (ShowPrompt) ShowPrompt->Close();
  ShowPrompt = std::make_shared<RevealCardPileCommand>(playerFaction, pileName, std::vector{promptFlavor});
  Execute(ShowPrompt);
}

DESCRIBE_RECORD(RevealCardPileButton, void, MEMBER(playerFaction, "playerFaction"), MEMBER(pileName, "pileName"),
                MEMBER(promptFlavor, "promptFlavor"), OPERATION(Event_OnReveal, "Event_OnReveal"))

}  // namespace client::match
