#pragma once

#include <memory>

#include "client/menus/menus.h"
#include "foundation/commands/failable.h"
#include "foundation/ids/typed_id.h"

namespace client::online {
class Notification;
}

// A game of the user's that has begun without them, and how they give one up from outside.

namespace client::menus {

// For a notification that carries a PBMMatchFound. It offers to enter the match, unless the user knows of it or is busy
// with the settings, and acknowledges the notification either way. Who turns down a live match resigns from it.
Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification);

// Gives up the user's seat, behind a spinner. The status is that of the request.
FailablePtr ResignCasualGame(GameID game, bool notifyOnFailure);

}  // namespace client::menus
