#include "client/menus/lobby/game_password.h"

#include "platform/scene/scene_json.h"

namespace client::menus {

void GamePasswordPromptBehaviour::Event_Join() {
  if (sendable()) Prompt()->Resolve(passwordField->Text());
}

DESCRIBE_RECORD(GamePasswordPromptBehaviour, FormBehaviour, MEMBER(passwordField, "passwordField"),
                OPERATION(Event_Join, "Event_Join"))

}  // namespace client::menus
