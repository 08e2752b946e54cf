#include "client/menus/lobby/game_password.h"

#include "foundation/util/trimmed.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

void GamePasswordPromptBehaviour::Event_Join() {
  // The password of a match has no spaces at its ends, though what its creator copied for others may.
  if (sendable()) Prompt()->Resolve(std::string(Trimmed(passwordField->Text())));
}

DESCRIBE_RECORD(GamePasswordPromptBehaviour, FormBehaviour, MEMBER(passwordField, "passwordField"),
                OPERATION(Event_Join, "Event_Join"))

}  // namespace client::menus
