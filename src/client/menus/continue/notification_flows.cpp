#include "client/menus/continue/notification_flows.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/match/online/play_queue.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/continue/notifications_front.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/lobby/match_found.h"
#include "client/online/web/notifications.h"
#include "client/shell/saves/account_utils.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/records/game_messages.h"
#include "game/setup/game_options.h"
#include "platform/ui/rich_text.h"

namespace client::menus {
namespace {

LocalizedString casualCall(const PBMTurnReady& turn) {
  const bool isInvitation = FlagIn(turn.gameOptions, "FriendGame") && turn.turnNumber <= 1 &&
                            OptionIn(turn.gameOptions, "CreatorID") != AccountUtils::GetLocalAccountID().ToString();
  return SentenceWith(isInvitation ? "multiplayer.yourTurn.friendMatchStart." : "multiplayer.yourTurn.",
                      OpponentsAmong(turn.playerSlots));
}

}  // namespace

Steps<Wait> RunTurnReadyNotificationFlow(NotificationPtr notification) {
  const std::shared_ptr<PBMTurnReady> turn = notification->PayloadAs<PBMTurnReady>();
  const auto seated = CheckActiveInGame(turn->gameID);
  seated->Ignore404 = true;
  co_yield seated;
  if (!OnlineUser() || !MayPresent(*notification)) co_return;

  if (seated->Response().Success() && Finder::FindOrThrow<PlayQueue>().ReceivedPBMTurnReady(*turn))
    co_yield Each(OfferToPlay(notification, turn->gameID, turn->gameOptions, casualCall(*turn), "playonline.yourTurn"));
  else
    Notifications::Find().Acknowledge(notification);
}

Steps<Wait> RunGameCompleteNotificationFlow(NotificationPtr notification) {
  const std::shared_ptr<GameResults> results = notification->PayloadAs<GameResults>();
  std::vector<std::string> names;
  for (const GameResultsEntry& entry : results->results)
    if (entry.accountID != AccountUtils::GetLocalAccountID() && entry.playerName && names.size() < MostOpponents)
      names.push_back(entry.playerName->DisplayText());
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("multiplayer.gameCompleted." + std::to_string(names.size()), names),
      "multiplayer.gameCompletedTitle");
  question->WithFlavor("NotificationPrompt").WithFlavor("GameComplete");

  const GameID game = results->gameID;
  if (!WereResultsShown(game) && !ReconnectableGamesProvider::Find().Data.WasRemoved(game))
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  Notifications::Find().Acknowledge(notification);
  if (question->Result) ShowResultsAndDismiss(game, results);
}

Steps<Wait> ShowGameResigned(NotificationPtr notification) {
  std::vector<std::string> names = OpponentsAmong(notification->PayloadAs<PBMGameResigned>()->playerSlots);
  std::ranges::transform(names, names.begin(), AsPlainText);
  co_yield ShowMessage(SentenceWith("multiplayer.matchResigned.", names));
  Notifications::Find().Acknowledge(notification);
}

}  // namespace client::menus
