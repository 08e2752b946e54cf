#include "client/menus/continue/notifications_front.h"

#include <memory>
#include <optional>
#include <vector>

#include "client/match/host/varne_match.h"
#include "client/match/online/own_matches.h"
#include "client/match/pump/match_hub.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/continue/notification_flows.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/lobby/match_found.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/records/game_messages.h"
#include "game/setup/game_options.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

constexpr double secondsBetweenAttempts = 10;

// A notification that is about a game which the user may be sitting at.
struct Call {
  GameID game;
  bool isLive;
};

std::optional<Call> callIn(const Notification& notification) {
  const auto callOf = [](const auto& notice) {
    return Call{notice.gameID, MatchTypeIn(notice.gameOptions) == KavonMatchTypes::LiveType};
  };
  if (const auto turn = notification.PayloadAs<PBMTurnReady>()) return callOf(*turn);
  if (const auto match = notification.PayloadAs<PBMMatchFound>()) return callOf(*match);
  if (const auto results = notification.PayloadAs<GameResults>()) return Call{results->gameID, false};
  if (const auto end = notification.PayloadAs<PBMGameEnded>()) return Call{end->gameID, false};
  return std::nullopt;
}

using NotificationFlow = Steps<Wait> (*)(NotificationPtr);

NotificationFlow flowFor(const Notification& notification) {
  if (notification.PayloadAs<PBMTurnReady>()) return RunTurnReadyNotificationFlow;
  if (notification.PayloadAs<PBMMatchFound>()) return RunMatchFoundFlow;
  if (notification.PayloadAs<GameResults>()) return RunGameCompleteNotificationFlow;
  if (notification.PayloadAs<PBMGameResigned>()) return ShowGameResigned;
  if (notification.PayloadAs<PBMGameEnded>()) return ShowGameEnded;
  return nullptr;
}

bool isFree() {
  return !Whereabouts::InSettings() && (Whereabouts::Now() == Place::Landing || Whereabouts::Now() == Place::Menu);
}

// The host of the game that the user sits at, if the notification is about that one.
VarneMatch* tableOf(const std::optional<Call>& call) {
  const auto* hub = call ? Finder::TryFind<KavonMatchHub>() : nullptr;
  return hub && hub->MatchData() && hub->Game() == call->game ? Finder::TryFind<VarneMatch>() : nullptr;
}

bool needsNoWords(const Notification& notification) {
  if (notification.NotificationType == NotificationTypes::NoPopup) return true;
  const std::optional<Call> call = callIn(notification);
  if (call && OwnMatches::Find().HasGivenUp(call->game)) return true;
  // The user may leave a table that doesn't know yet how the game has ended.
  return tableOf(call) && (!notification.PayloadAs<GameResults>() || EndedMatches::Find().IsKnown(call->game));
}

}  // namespace

bool MayPresent(const Notification& notification) {
  if (isFree()) return true;
  const std::optional<Call> call = callIn(notification);
  const Place place = Whereabouts::Now();
  return call && call->isLive && !Whereabouts::InSettings() && (place == Place::Match || place == Place::Results);
}

void KavonNotifications::onUpdate() {
  if (!OnlineUser() || !flow.Ended()) return;
  if (const EndedMatch* ended = isFree() ? EndedMatches::Find().NextUnacknowledged() : nullptr) {
    flow = Execute(TellOfEndedMatch(*ended));
    return;
  }
  Notifications& notifications = Notifications::Find();
  if (!notifications.Initialized()) return;
  notifications.Request();  // drops those of whoever was signed in before
  // Who comes to the table after all may be asked there once more in the same turn, and is called again.
  for (const NotificationPtr& notification : notifications.Known())
    if (notification->State == NoticeState::TurnedDown && tableOf(callIn(*notification)))
      notification->State = NoticeState::Answered;
  const double now = Clock::Main().RealTime();
  for (const NotificationPtr& notification : notifications.All()) {
    // One that couldn't be settled gets its next turn only after a while.
    if (notification->State == NoticeState::Shown && now - notification->ShownAt < secondsBetweenAttempts) continue;
    // The user may be about to be led into that very game.
    const std::optional<Call> call = callIn(*notification);
    if (call && call->isLive) OwnMatches::Find().Hear(call->game, Seat::Running);
    if (call && call->isLive && isFree() && OwnMatches::Find().IsSeeking()) continue;
    if (VarneMatch* table = tableOf(call)) {
      notification->State = NoticeState::Shown;
      notification->ShownAt = now;
      // Who leaves is told in the menus.
      if ((!call->isLive && table->Leaving()) || !table->Notified(call->game)) continue;
    }
    if (needsNoWords(*notification)) {
      notifications.Acknowledge(notification);
    } else if (const NotificationFlow present = flowFor(*notification);
               present && MayPresent(*notification) && !limitFor(*notification).IsReached()) {
      // One that breaks its flow would else do so again in each frame.
      const auto giveUp = [notification](const ErrorInfo&) { Notifications::Find().Acknowledge(notification); };
      notification->State = NoticeState::Shown;
      notification->ShownAt = now;
      flow = Execute(present(notification) | OrElse(giveUp));
      return;
    }
  }
}

RateLimit& KavonNotifications::limitFor(const Notification& notification) {
  const std::optional<Call> call = callIn(notification);
  return call && call->isLive ? calls : news;
}

DESCRIBE_RECORD(KavonNotifications, void)

}  // namespace client::menus
