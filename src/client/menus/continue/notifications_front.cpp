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

// The game of a notification that asks the user to play, or reports the end of the game.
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

// If `call` is about the game that the user is playing, returns the host of that game, otherwise nullptr.
VarneMatch* tableOf(const std::optional<Call>& call) {
  const auto* hub = call ? Finder::TryFind<KavonMatchHub>() : nullptr;
  return hub && hub->MatchData() && hub->Game() == call->game ? Finder::TryFind<VarneMatch>() : nullptr;
}

bool needsNoWords(const Notification& notification) {
  if (notification.NotificationType == NotificationTypes::NoPopup) return true;
  const std::optional<Call> call = callIn(notification);
  if (call && OwnMatches::Find().HasGivenUp(call->game)) return true;
  // A user who sits at the table of the game sees there what happens, and needs no notification. Only results that
  // haven't been recorded yet are an exception, because the user may leave before the table shows them.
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
  notifications.Request();  // drops the notifications of the previous user
  // A user who has declined to play a turn isn't called to that turn again. If they have come to the table after all,
  // this no longer applies, because the game may need them again in the same turn.
  for (const NotificationPtr& notification : notifications.Known())
    if (notification->IsAnswered() && tableOf(callIn(*notification))) notification->State = NoticeState::Visited;
  const double now = Clock::Main().RealTime();
  for (const NotificationPtr& notification : notifications.All()) {
    // A notification that was shown but not settled is tried again only after a while.
    if (notification->State == NoticeState::Shown && now - notification->ShownAt < secondsBetweenAttempts) continue;
    // Some notifications say that the user is needed in a live game. They wait while OwnMatches may be about to take
    // the user into that game anyway.
    const std::optional<Call> call = callIn(*notification);
    if (call && call->isLive) OwnMatches::Find().Hear(call->game, Seat::Running);
    if (call && call->isLive && isFree() && OwnMatches::Find().IsSeeking()) continue;
    if (VarneMatch* table = tableOf(call)) {
      notification->State = NoticeState::Shown;
      notification->ShownAt = now;
      // A user who is leaving gets the notification in the menus.
      if ((!call->isLive && table->Leaving()) || !table->Notified(call->game)) continue;
    }
    if (needsNoWords(*notification)) {
      notifications.Acknowledge(notification);
    } else if (const NotificationFlow present = flowFor(*notification);
               present && MayPresent(*notification) && !limitFor(*notification).IsReached()) {
      // If the flow throws, the notification is acknowledged. Otherwise it would be shown again, and throw again.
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
