#pragma once

#include "client/match/results/ended_matches.h"
#include "client/menus/menus.h"
#include "client/online/web/notification.h"
#include "runtime/wait.h"

// The game service sends notifications about the user's games, for example when it is the user's turn. Most of these
// functions handle one kind of notification, and show a dialog about it. The notification is acknowledged when the user
// has answered the dialog, or at once if no dialog is needed. If a game has just begun, RunMatchFoundFlow() handles the
// notification.

namespace client::menus {

// Handles a PBMTurnReady. Offers to enter the game, unless the user has left it, or has already declined in this turn.
// A user who declines a live game resigns from it.
//
// The flow first asks the service about the user's seat. The notification stays pending if the response is unclear, or
// if the user is busy by the time it arrives.
Steps<Wait> RunTurnReadyNotificationFlow(NotificationPtr notification);

// Handles GameResults. Asks whether the user wants to see the results, unless the end is known already. If the user
// declines, the game stays in the list of their games, and counts for achievements when they open or dismiss it there.
// If the game isn't in that list, it counts as soon as the user declines.
Steps<Wait> RunGameCompleteNotificationFlow(NotificationPtr notification);

// Like RunGameCompleteNotificationFlow(), but for a match whose end was recorded on this device, and whose results the
// user hasn't seen yet.
Steps<Wait> TellOfEndedMatch(EndedMatch match);

// Handles a PBMGameResigned: a player has resigned.
Steps<Wait> ShowGameResigned(NotificationPtr notification);

// Handles a PBMGameEnded, which doesn't say how the game ended. Shows nothing if the results have arrived or are known
// already.
Steps<Wait> ShowGameEnded(NotificationPtr notification);

}  // namespace client::menus
