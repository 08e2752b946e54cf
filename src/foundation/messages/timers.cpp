#include "foundation/messages/timers.h"

#include "foundation/json/json.h"
#include "foundation/messages/selection_request.h"

namespace foundation {

// clang-format off
DESCRIBE(SetTimer, NetworkMessageEvent,
         MEMBER(timerID, "timerID"),
         MEMBER(accountID, "accountID"),
         MEMBER(wait, "wait"),
         MEMBER(selectionMessage, "selectionMessage"))
DESCRIBE(ClearTimer, GameMessage,
         MEMBER(timerID, "timerID"))
DESCRIBE(SetSimultaneousTimer, NetworkMessageEvent,
         MEMBER(timerID, "timerID"),
         MEMBER(wait, "wait"),
         MEMBER(selectionMessageMap, "selectionMessageMap"))
DESCRIBE(ClearSimultaneousTimer, GameMessage,
         MEMBER(timerID, "timerID"),
         MEMBER(accountID, "accountID"))
DESCRIBE(DisplayTimer, NetworkMessageEvent,
         MEMBER(accountID, "accountID"),
         MEMBER(waitTime, "waitTime"),
         MEMBER(timerID, "timerID"),
         MEMBER(startedAt, "startedAt"),
         MEMBER(totalTime, "totalTime"))
DESCRIBE(HideTimer, NetworkMessageEvent,
         MEMBER(timerID, "timerID"),
         MEMBER(accountID, "accountID"))
// clang-format on

GameID SetTimer::Game() const { return selectionMessage ? selectionMessage->Game() : GameID(); }

}  // namespace foundation
