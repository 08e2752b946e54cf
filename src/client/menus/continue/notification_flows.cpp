/*
 * Runs the dialogs for news about the user's online games. A flow takes the payload out of its
 * notification, checks whether the news still matters, and then either acknowledges it at once or
 * presents a dialog and acts on the answer. The checks draw on shared records: the known
 * notifications, OwnMatches, EndedMatches and the list of ReconnectableGamesProvider. A flow that
 * has waited for the service checks again whether it may still present, because the user may have
 * signed out or gone elsewhere. Returning without an acknowledgement leaves the news to be offered
 * again.
 */
#include "client/menus/continue/notification_flows.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/match/online/own_matches.h"
#include "client/match/results/ended_matches.h"
#include "client/match/results/game_results.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/continue/notifications_front.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/lobby/match_found.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/settings/constants.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/records/game_messages.h"
#include "game/setup/game_options.h"
#include "platform/ui/rich_text.h"

namespace client::menus {
namespace {

// Returns whether the game asks the user to play for the first time. The number of the turn isn't enough to know that,
// because the set-up and the first turn have the same number.
bool isFirstCall(const PBMTurnReady& turn) {
  // An answered call for the same game means that this is a later one. If the user has answered
  // the call to the set-up, the call to the first turn also has a turn number of at most 1, but is
  // no longer the first.
  return turn.turnNumber <= 1 && std::ranges::none_of(Notifications::Find().Known(), [&](const NotificationPtr& other) {
           const auto earlier = other->PayloadAs<PBMTurnReady>();
           return other->IsAnswered() && earlier && earlier->gameID == turn.gameID;
         });
}

// Picks the group of texts, and leaves the exact sentence to the names of the opponents and of the
// seats that are played for.
LocalizedString casualCall(const PBMTurnReady& turn) {
  // The wording of an invitation needs all three conditions. Users who created the friend game
  // themselves get the ordinary wording, and so does everyone from the second call on.
  const bool isInvitation = FlagIn(turn.gameOptions, "FriendGame") && isFirstCall(turn) &&
                            OptionIn(turn.gameOptions, "CreatorID") != AccountProvider::ID().ToString();
  return SentenceWith(isInvitation ? "multiplayer.yourTurn.friendMatchStart." : "multiplayer.yourTurn.",
                      OpponentsAmong(turn.playerSlots), PlayedForAmong(turn.playerSlots));
}

// Returns whether the match of this turn was only just found. If so, one dialog tells the user both that a match was
// found and that it is their turn.
bool hasJustBeenFound(const PBMTurnReady& turn) {
  return isFirstCall(turn) && std::ranges::any_of(Notifications::Find().Known(), [&](const NotificationPtr& other) {
           const auto match = other->PayloadAs<PBMMatchFound>();
           const bool isKnown = other->State == NoticeState::TurnedDown || other->State == NoticeState::Visited;
           // A match notification that was turned down or visited has done its work, so the turn
           // is then announced as a turn. Friend challenges don't count as found matches.
           return match && match->gameID == turn.gameID && !isKnown &&
                  OptionIn(match->gameOptions, "gameType") != "FriendChallenge";
         });
}

// Asks whether the user wants to see the results. If the match doesn't stay listed, they can't be seen later.
std::shared_ptr<ConfirmOrDenyPrompt> endOf(const GameResults& results, bool staysListed) {
  std::vector<std::string> names;
  // Entries without a name are skipped, so there can be fewer names than opponents.
  for (const GameResultsEntry& entry : results.results)
    if (entry.accountID != AccountProvider::ID() && entry.playerName && names.size() < MostOpponents)
      names.push_back(ShownName(entry.playerName->DisplayText()));
  // The number of names selects the text: two names lead to "multiplayer.gameCompleted.2", and
  // none to "multiplayer.gameCompleted.0". The limit in the loop keeps the number within
  // MostOpponents, so a new limit needs matching texts.
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("multiplayer.gameCompleted." + std::to_string(names.size()), names),
      "multiplayer.gameCompletedTitle");
  question->WithFlavor("NotificationPrompt").WithFlavor("GameComplete");
  if (!staysListed) question->WithFlavor("ToldOnce");
  return question;
}

}  // namespace

Steps<Wait> RunTurnReadyNotificationFlow(NotificationPtr notification) {
  const std::shared_ptr<PBMTurnReady> turn = notification->PayloadAs<PBMTurnReady>();
  const auto seated = CheckActiveInGame(turn->gameID);
  seated->Ignore404 = true;
  co_yield seated;
  // The request takes time, so sign-in and place are checked only now, when the dialog could
  // really open.
  if (!OnlineUser() || !MayPresent(*notification)) co_return;
  const std::optional<bool> hasSeat = HasSeat(seated->Response());
  if (!hasSeat) co_return;  // the notification stays pending

  // The optional has a value here, so false is a definite answer that the user has no seat. In
  // that case, or if the user has already declined, the call is settled without a dialog.
  if (*hasSeat && !WasTurnedDown(*notification))
    co_yield Each(OfferToPlay(notification, turn->gameID, turn->gameOptions, casualCall(*turn),
                              hasJustBeenFound(*turn) ? "playonline.matchFound" : "playonline.yourTurn"));
  else
    Notifications::Find().Acknowledge(notification);
}

Steps<Wait> RunGameCompleteNotificationFlow(NotificationPtr notification) {
  const auto results = notification->PayloadAs<GameResults>();
  const GameID game = results->gameID;
  // This comes before all early returns, so OwnMatches learns that the seat is gone even if no
  // dialog follows.
  OwnMatches::Find().Hear(game, Seat::Gone);
  ReconnectableGamesProvider& own = ReconnectableGamesProvider::Find();
  if (EndedMatches::Find().IsKnown(game) || own.Data.WasRemoved(game)) {
    Notifications::Find().Acknowledge(notification);
    co_return;
  }
  // Finds out whether the game stays in the user's list after its end, which not every game does. The list is refreshed
  // first if it may be out of date.
  const auto isListedAsOver = [&own, game] {
    // A refresh can replace the rows, so the game is looked up anew each time, and no pointer to
    // it is kept across a wait.
    const ReconnectableGame* listed = own.Data.Find(game);
    return listed && listed->IsComplete();
  };
  if (!isListedAsOver()) {
    // If a request is already on its way, Refresh() does nothing and the loop waits for that one.
    // After a failure the old list remains, so the game counts as not listed.
    own.Refresh();
    while (own.IsRefreshing()) co_yield NextFrame{};
    if (!OnlineUser() || !MayPresent(*notification)) co_return;  // the notification stays pending
  }
  // This one value decides both how the question looks and what a refusal does, so the two can't
  // disagree.
  const bool staysListed = isListedAsOver();
  const auto question = endOf(*results, staysListed);
  co_yield Each(Present(notification, question, KavonModalScope::MenusModals));
  // An empty Result alone doesn't mean a refusal, because the dialog may have gone away
  // unanswered. Only a resolved question counts as declined. If the game stays listed, declining
  // needs no further step here.
  if (question->Result)
    ShowResultsAndDismiss(game, results);
  else if (question->Resolved() && !staysListed)
    co_yield Each(DismissUnseen(game, results, /*notifyOnFailure=*/false));
}

Steps<Wait> TellOfEndedMatch(EndedMatch match) {
  const auto results = JSON::Deserialize<GameResults>(match.results);
  // Unreadable results can never be shown. Without this mark, KavonNotifications would pick the
  // same match again whenever the user is free.
  if (!results) co_return EndedMatches::Find().MarkAcknowledged(match.game);
  const auto question = endOf(*results, /*staysListed=*/false);
  // An interrupted question is neither accepted nor resolved. The match then stays unacknowledged,
  // and the user is asked again later.
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question) |
      WithInterruptOnAction([] { return !OnlineUser() || Whereabouts::Now() == Place::EnteringMatch; });
  if (question->Result)
    Execute(std::make_shared<GameResultsCommand>(results, match.options));
  else if (question->Resolved())
    EndedMatches::Find().MarkAcknowledged(match.game);
}

Steps<Wait> ShowGameResigned(NotificationPtr notification) {
  const std::vector<AccountIDUsernameMetadata> seats = notification->PayloadAs<PBMGameResigned>()->playerSlots;
  std::vector<std::string> names = OpponentsAmong(seats), playedFor = PlayedForAmong(seats);
  // Each list is converted in place: the output starts where the input does, and the number of
  // names stays the same.
  for (auto* each : {&names, &playedFor}) std::ranges::transform(*each, each->begin(), AsPlainText);
  const auto message =
      std::make_shared<FlavoredDismissablePrompt>(SentenceWith("multiplayer.matchResigned.", names, playedFor));
  co_yield Each(Present(notification, message, KavonModalScope::MenusModals));
}

Steps<Wait> ShowGameEnded(NotificationPtr notification) {
  const auto end = notification->PayloadAs<PBMGameEnded>();
  OwnMatches::Find().Hear(end->gameID, Seat::Gone);
  // Known() also holds answered notifications, so results that the user has already dealt with
  // count too.
  const bool haveResultsCome = std::ranges::any_of(Notifications::Find().Known(), [&](const NotificationPtr& other) {
    const auto results = other->PayloadAs<GameResults>();
    return results && results->gameID == end->gameID;
  });
  if (haveResultsCome || EndedMatches::Find().IsKnown(end->gameID)) {
    Notifications::Find().Acknowledge(notification);
    co_return;
  }
  std::vector<std::string> names;
  for (const AccountIDUsername& player : end->players)
    if (player.accountID != AccountProvider::ID() && names.size() < MostOpponents)
      names.push_back(AsPlainText(ShownName(player.username)));
  // The texts are those of endOf(), again selected by the number of names, but here there is
  // nothing to accept or decline.
  const auto message = std::make_shared<FlavoredDismissablePrompt>(
      LocalizedString("multiplayer.gameCompleted." + std::to_string(names.size()), names));
  co_yield Each(Present(notification, message, KavonModalScope::MenusModals));
}

}  // namespace client::menus
