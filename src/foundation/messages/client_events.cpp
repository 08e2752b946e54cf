#include "foundation/messages/client_events.h"

#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"

namespace foundation {

// clang-format off
DESCRIBE_AS(ClassKind::Hinted, ClientEvent, void)
DESCRIBE(ClientAction, GameMessage)
DESCRIBE(ClientEventResponse, void,
         MEMBER(event, "event"),
         MEMBER(action, "action"),
         MEMBER(handle, "handle"))
DESCRIBE(InstallEventResponse, ClientAction,
         MEMBER(eventResponse, "eventResponse"))
DESCRIBE(UninstallEventResponse, ClientAction,
         MEMBER(handle, "handle"))
DESCRIBE(ShowPopup, ClientAction,
         MEMBER(text, "text"),
         MEMBER(title, "title"),
         MEMBER(instructionString, "instructionString"),
         MEMBER(handle, "handle"),
         MEMBER(blocking, "blocking"),
         MEMBER(modal, "modal"))
// clang-format on

}  // namespace foundation
