#include "client/menus/lobby/match_found.h"

#include <algorithm>
#include <string>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/play_queue.h"
#include "client/menus/continue/reconnectable_games.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/setup/game_options.h"

namespace client::menus {

namespace {

bool isReplaced(const Notification& notification, GameID game) {
  return notification.PayloadAs<PBMMatchFound>() &&
         std::ranges::any_of(Notifications::Find().All(), [game](const NotificationPtr& other) {
           const auto turn = other->PayloadAs<PBMTurnReady>();
           return turn && turn->gameID == game && other->NotificationType != NotificationTypes::NoPopup;
         });
}

bool isPending(const NotificationPtr& notification) {
  return Notifications::Find().Initialized() && std::ranges::count(Notifications::Find().All(), notification);
}

}  // namespace

std::vector<std::string> OpponentsAmong(const std::vector<AccountIDUsernameMetadata>& seats) {
  std::vector<std::string> names;
  for (const AccountIDUsernameMetadata& seat : seats)
    if (seat.accountID != AccountProvider::ID() && names.size() < MostOpponents) names.push_back(SeatName(seat));
  return names;
}

LocalizedString SentenceWith(const std::string& key, const std::vector<std::string>& opponents) {
  return {key + std::to_string(opponents.size() + 1), opponents};
}

Steps<Wait> OfferToPlay(std::shared_ptr<Notification> notification, GameID game,
                        OrderedMap<std::string, std::string> options, LocalizedString message, LocalizedString title) {
  const bool isLive = MatchTypeIn(options) == KavonMatchTypes::LiveType;
  const auto question = isLive ? std::make_shared<ConfirmOrDenyPrompt>("prompt.readylivegame", "playonline.yourTurn")
                               : std::make_shared<ConfirmOrDenyPrompt>(message, title);
  question->WithFlavor(isLive ? "LiveNotificationPrompt" : "NotificationPrompt");

  if (isLive || MatchTypeIn(options) == KavonMatchTypes::CasualType) {
    const bool wasPending = isPending(notification);
    const RoutineHandle asking = Execute(DisplayKavonPrompt(KavonModalScope::Application, question));
    while (!question->Resolved() && !asking.Ended()) {
      const bool comesAgain = isReplaced(*notification, game), isDone = wasPending && !isPending(notification);
      if (comesAgain || isDone || Whereabouts::Now() == Place::EnteringMatch) {
        question->Resolve(false);
        if (comesAgain) Notifications::Find().Acknowledge(notification);
        Finder::FindOrThrow<PlayQueue>().ResetTurnPlayed(game);
        co_return;
      }
      co_yield NextFrame{};
    }
  }
  Notifications::Find().Acknowledge(notification);
  // Should the way there fail, the next notice of this turn is as good as the first.
  if (question->Result) Finder::FindOrThrow<PlayQueue>().ResetTurnPlayed(game);
  if (question->Result)
    co_yield std::make_shared<KavonPlayTurnCommand>(game) | WithServerSpinner() | OrElse(ShowEnteringFailure);
  else if (isLive && question->Resolved())
    co_yield ResignCasualGame(game, /*notifyOnFailure=*/true);
}

void EnterFoundMatch(GameID game) {
  const Place place = Whereabouts::Now();
  if (place == Place::Landing || place == Place::Menu)
    Execute(std::make_shared<KavonPlayTurnCommand>(game) | WithServerSpinner() | OrElse(ShowEnteringFailure));
}

Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification) {
  const std::shared_ptr<PBMMatchFound> match = notification->PayloadAs<PBMMatchFound>();
  PlayQueue& queue = Finder::FindOrThrow<PlayQueue>();
  Execute(queue.RefreshQueueList());
  if (isReplaced(*notification, match->gameID) || !queue.ReceivedPBMMatchFound(*match)) {
    Notifications::Find().Acknowledge(notification);
    co_return;
  }
  const bool isChallenge = OptionIn(match->gameOptions, "gameType") == "FriendChallenge";
  co_yield Each(OfferToPlay(notification, match->gameID, match->gameOptions,
                            SentenceWith("multiplayer.matchCreated.", OpponentsAmong(match->playerSlots)),
                            isChallenge ? "playonline.matchCreated" : "playonline.matchFound"));
}

FailablePtr ResignCasualGame(GameID game, bool notifyOnFailure) {
  const FailablePtr resigning = ResignFromGameRequest(game) | WaitingForServer();
  return notifyOnFailure ? resigning | OrShowError("dialogmessages.resignfromgame.failure") : resigning;
}

}  // namespace client::menus
