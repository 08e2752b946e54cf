#pragma once

#include "client/match/results/ended_matches.h"
#include "client/menus/menus.h"
#include "client/online/web/notification.h"
#include "runtime/wait.h"

// What the user is told of their games. Each flow acknowledges its notification once the user has answered, or where
// they needn't be asked. That of a game which has just begun is RunMatchFoundFlow().

namespace client::menus {

// For a PBMTurnReady. It offers to enter the game, unless the user has left that, or has turned down this turn before.
// Who turns down a live game resigns from it.
//
// Where the moment has passed while the service was asked about the seat, the notification stays pending.
Steps<Wait> RunTurnReadyNotificationFlow(NotificationPtr notification);

// For GameResults. It offers to show them, unless they have been seen. Until then the game stays in the user's list, or
// counts at once where it isn't listed.
Steps<Wait> RunGameCompleteNotificationFlow(NotificationPtr notification);

// The same for a match that has ended at this device, where the user has left before that was shown.
Steps<Wait> TellOfEndedMatch(EndedMatch match);

// For a PBMGameResigned.
Steps<Wait> ShowGameResigned(NotificationPtr notification);

// For a PBMGameEnded, which doesn't tell how. Whoever hears that, or has heard it, needs no more words.
Steps<Wait> ShowGameEnded(NotificationPtr notification);

}  // namespace client::menus
