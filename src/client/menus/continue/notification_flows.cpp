#include "client/menus/continue/notification_flows.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/continue/notifications_front.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/lobby/match_found.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/settings/constants.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/records/game_messages.h"
#include "game/setup/game_options.h"
#include "platform/ui/rich_text.h"

namespace client::menus {
namespace {

LocalizedString casualCall(const PBMTurnReady& turn) {
  const bool isInvitation = FlagIn(turn.gameOptions, "FriendGame") && turn.turnNumber <= 1 &&
                            OptionIn(turn.gameOptions, "CreatorID") != AccountProvider::ID().ToString();
  return SentenceWith(isInvitation ? "multiplayer.yourTurn.friendMatchStart." : "multiplayer.yourTurn.",
                      OpponentsAmong(turn.playerSlots), PlayedForAmong(turn.playerSlots));
}

// That a match was found needs no notice of its own when it is the user's turn there.
bool hasJustBeenFound(const PBMTurnReady& turn) {
  return turn.turnNumber <= 1 && std::ranges::any_of(Notifications::Find().Known(), [&](const NotificationPtr& other) {
           const auto match = other->PayloadAs<PBMMatchFound>();
           return match && match->gameID == turn.gameID &&
                  OptionIn(match->gameOptions, "gameType") != "FriendChallenge";
         });
}

}  // namespace

Steps<Wait> RunTurnReadyNotificationFlow(NotificationPtr notification) {
  const std::shared_ptr<PBMTurnReady> turn = notification->PayloadAs<PBMTurnReady>();
  const auto seated = CheckActiveInGame(turn->gameID);
  seated->Ignore404 = true;
  co_yield seated;
  if (!OnlineUser() || !MayPresent(*notification)) co_return;
  const std::optional<bool> hasSeat = YesOrNo(seated->Response());
  if (!hasSeat) co_return;  // the notification is asked about again

  if (*hasSeat && !WasTurnedDown(*notification))
    co_yield Each(OfferToPlay(notification, turn->gameID, turn->gameOptions, casualCall(*turn),
                              hasJustBeenFound(*turn) ? "playonline.matchFound" : "playonline.yourTurn"));
  else
    Notifications::Find().Acknowledge(notification);
}

Steps<Wait> RunGameCompleteNotificationFlow(NotificationPtr notification) {
  const std::shared_ptr<GameResults> results = notification->PayloadAs<GameResults>();
  std::vector<std::string> names;
  for (const GameResultsEntry& entry : results->results)
    if (entry.accountID != AccountProvider::ID() && entry.playerName && names.size() < MostOpponents)
      names.push_back(ShownName(entry.playerName->DisplayText()));
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("multiplayer.gameCompleted." + std::to_string(names.size()), names),
      "multiplayer.gameCompletedTitle");
  question->WithFlavor("NotificationPrompt").WithFlavor("GameComplete");

  const GameID game = results->gameID;
  if (WereResultsShown(game) || ReconnectableGamesProvider::Find().Data.WasRemoved(game))
    Notifications::Find().Acknowledge(notification);
  else
    co_yield Each(Present(notification, question, KavonModalScope::MenusModals));
  if (question->Result) ShowResultsAndDismiss(game, results);
}

Steps<Wait> ShowGameResigned(NotificationPtr notification) {
  const std::vector<AccountIDUsernameMetadata> seats = notification->PayloadAs<PBMGameResigned>()->playerSlots;
  std::vector<std::string> names = OpponentsAmong(seats), playedFor = PlayedForAmong(seats);
  for (auto* each : {&names, &playedFor}) std::ranges::transform(*each, each->begin(), AsPlainText);
  const auto message =
      std::make_shared<FlavoredDismissablePrompt>(SentenceWith("multiplayer.matchResigned.", names, playedFor));
  co_yield Each(Present(notification, message, KavonModalScope::MenusModals));
}

}  // namespace client::menus
