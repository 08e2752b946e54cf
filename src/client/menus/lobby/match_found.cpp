/*
 * Asks the user whether to play a match that a notification announces, and acts on the answer.
 * RunMatchFoundFlow() acknowledges a call that is outdated or already turned down, and words the
 * question for any other. OfferToPlay() picks the prompt by the type of the match, lets Present()
 * show it, and then enters the match or records the refusal. The refusal is kept in the
 * notification's state, where WasTurnedDown() finds it when the same call comes again.
 * EnterFoundMatch() takes a shorter path, and enters a match without a question.
 */
#include "client/menus/lobby/match_found.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/online/own_matches.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/continue/notifications_front.h"
#include "client/menus/continue/reconnectable_games.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/lobby/matchmaking.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/setup/game_options.h"
#include "runtime/scene.h"

namespace client::menus {

namespace {

// Returns the game that the notification is about, and the number of the turn that the user should play. The turn is 0
// if the game has just begun. Returns nullopt for any other kind of notification.
std::optional<std::pair<GameID, int>> callOf(const Notification& notification) {
  if (const auto turn = notification.PayloadAs<PBMTurnReady>()) return std::pair(turn->gameID, turn->turnNumber);
  if (const auto match = notification.PayloadAs<PBMMatchFound>()) return std::pair(match->gameID, 0);
  return std::nullopt;
}

// Returns whether the user has resigned meanwhile. A PBMMatchFound is also outdated if another notification already
// calls the user to a turn of the same match.
bool isOutdated(const Notification& notification) {
  const auto call = callOf(notification);
  if (call && ReconnectableGamesProvider::Find().Data.WasRemoved(call->first)) return true;
  const auto match = notification.PayloadAs<PBMMatchFound>();
  // A turn marked NoPopup doesn't count, so the question about the new match is still asked.
  return match && std::ranges::any_of(Notifications::Find().Known(), [&](const NotificationPtr& other) {
           const auto turn = other->PayloadAs<PBMTurnReady>();
           return turn && turn->gameID == match->gameID && other->NotificationType != NotificationTypes::NoPopup;
         });
}

}  // namespace

// Keeps the order of the seats, skips the user's own, and stops adding names at MostOpponents.
std::vector<std::string> OpponentsAmong(const std::vector<AccountIDUsernameMetadata>& seats) {
  std::vector<std::string> names;
  for (const AccountIDUsernameMetadata& seat : seats)
    if (seat.accountID != AccountProvider::ID() && names.size() < MostOpponents) names.push_back(SeatName(seat));
  return names;
}

// Filters a copy, so the limit in OpponentsAmong() counts only the seats that pass IsPlayedFor().
std::vector<std::string> PlayedForAmong(const std::vector<AccountIDUsernameMetadata>& seats) {
  std::vector<AccountIDUsernameMetadata> left = seats;
  std::erase_if(left, [](const AccountIDUsernameMetadata& seat) { return !IsPlayedFor(seat); });
  return OpponentsAmong(left);
}

LocalizedString SentenceWith(const std::string& key, const std::vector<std::string>& opponents,
                             const std::vector<std::string>& playedFor) {
  // The number in the key includes the user: with two opponents, "multiplayer.matchCreated."
  // becomes "multiplayer.matchCreated.3".
  LocalizedString text(key + std::to_string(opponents.size() + 1), opponents);
  // Each round wraps the whole sentence so far, so with two names the result of the first round is
  // the first argument of the second.
  for (const std::string& name : playedFor) text.Set("multiplayer.playedfor", {text.DisplayText(), name});
  return text;
}

// Shows the question until it is answered or obsolete. The notification stays unacknowledged if
// the question was closed for another reason than an answer or an outdated call, so callers must
// check whether the question was resolved.
Steps<Wait> Present(std::shared_ptr<Notification> notification, PromptPtr question, KavonModalScope scope) {
  const std::string scene = Scenes::Main().Active().Name();
  // A user who signs out can't answer any more, and is asked again after the next sign-in.
  const auto isObsolete = [notification] {
    return !OnlineUser() || !Notifications::Find().IsPending(notification) || isOutdated(*notification) ||
           Whereabouts::Now() == Place::EnteringMatch;
  };
  if (auto* front = Finder::TryFind<KavonNotifications>()) front->Count(*notification);
  const FailablePtr asking = DisplayKavonPrompt(scope, question) | WithInterruptOnAction(isObsolete);
  co_yield asking;
  // A question that was closed by a change of the scene doesn't count as answered.
  const bool isAnswered = asking->Status().Succeeded() && Scenes::Main().Active().Name() == scene;
  if (isAnswered || isOutdated(*notification)) Notifications::Find().Acknowledge(notification);
}

bool WasTurnedDown(const Notification& notification) {
  return std::ranges::any_of(Notifications::Find().Known(),
                             [call = callOf(notification)](const NotificationPtr& other) {
                               // Compares the turn as well as the game. Turning down turn 5
                               // doesn't silence turn 6 of the same match.
                               return other->State == NoticeState::TurnedDown && callOf(*other) == call;
                             });
}

Steps<Wait> OfferToPlay(std::shared_ptr<Notification> notification, GameID game,
                        OrderedMap<std::string, std::string> options, LocalizedString message, LocalizedString title) {
  const bool isLive = MatchTypeIn(options) == KavonMatchTypes::LiveType;
  // Any type but live and casual is acknowledged without a question.
  if (!isLive && MatchTypeIn(options) != KavonMatchTypes::CasualType) {
    Notifications::Find().Acknowledge(notification);
    co_return;
  }
  // A live match has its own fixed texts, so `message` and `title` are used only for a casual one.
  const auto question = isLive ? std::make_shared<ConfirmOrDenyPrompt>("prompt.readylivegame", "playonline.yourTurn")
                               : std::make_shared<ConfirmOrDenyPrompt>(message, title);
  question->WithFlavor(isLive ? "LiveNotificationPrompt" : "NotificationPrompt");
  co_yield Each(Present(notification, question, KavonModalScope::Application));
  if (!question->Resolved()) co_return;
  Notifications::Find().Acknowledge(notification);  // Present() hasn't done this if the scene has changed meanwhile
  if (question->Result) co_return OwnMatches::Find().Enter(game, isLive);
  notification->State = NoticeState::TurnedDown;
  // Only a live match is given up. For a casual one, the refusal just marks the notification.
  if (isLive) co_yield OwnMatches::Find().GiveUp(game, Seat::Running);
}

// Does nothing if the user is elsewhere or has joined a live game in the lobby. The place is
// checked first, since LobbyGames() throws outside the scene "Menus".
void EnterFoundMatch(GameID game) {
  const Place place = Whereabouts::Now();
  if ((place == Place::Landing || place == Place::Menu) && !LobbyGames().GameInTheWay(/*live=*/true))
    OwnMatches::Find().Enter(game);
}

// Expects a notification whose payload is a PBMMatchFound.
Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification) {
  const std::shared_ptr<PBMMatchFound> match = notification->PayloadAs<PBMMatchFound>();
  const bool isChallenge = OptionIn(match->gameOptions, "gameType") == "FriendChallenge";
  // Runs on its own while the flow goes on, and also for a notification that is then dropped.
  Execute(RefreshQueues(/*hasFoundMatch=*/!isChallenge));
  if (isOutdated(*notification) || WasTurnedDown(*notification)) {
    Notifications::Find().Acknowledge(notification);
    co_return;
  }
  co_yield Each(OfferToPlay(notification, match->gameID, match->gameOptions,
                            SentenceWith("multiplayer.matchCreated.", OpponentsAmong(match->playerSlots)),
                            isChallenge ? "playonline.matchCreated" : "playonline.matchFound"));
}

}  // namespace client::menus
