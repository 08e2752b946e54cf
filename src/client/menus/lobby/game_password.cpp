#include "client/menus/lobby/game_password.h"

#include "foundation/util/trimmed.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

void GamePasswordPromptBehaviour::Event_Join() {
  // Passwords have no spaces at their ends, but a text that was copied from the game's creator may.
  if (sendable()) Prompt()->Resolve(std::string(Trimmed(passwordField->Text())));
}

DESCRIBE_RECORD(GamePasswordPromptBehaviour, FormBehaviour, MEMBER(passwordField, "passwordField"),
                OPERATION(Event_Join, "Event_Join"))

}  // namespace client::menus
