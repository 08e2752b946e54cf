#include "engine/messages/messages.h"

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"

namespace engine {

// clang-format off
DESCRIBE(PostMulligan, GameMessage)

DESCRIBE(ShowCutScene, ClientAction,
         MEMBER(cutSceneKey, "cutscenekey"))

DESCRIBE(TutorialEvent, ClientAction,
         MEMBER(tutorialActions, "tutorialActions"))

DESCRIBE(PassToPlayer, GameMessage,
         MEMBER(accountID, "accountID"),
         MEMBER(username, "username"))

DESCRIBE(ServerLoggingMessage, EffectMessage,
         MEMBER(message, "msg"))
// clang-format on

}  // namespace engine
