#include "client/menus/lobby/match_found.h"

#include <string>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/play_queue.h"
#include "client/menus/lobby/lobby_flow.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/menus/settings/settings_flow.h"
#include "client/online/notifications/notifications.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "game/setup/game_options.h"

namespace client::menus {
namespace {

bool hasOption(const OrderedMap<std::string, std::string>& options, std::string_view key, std::string_view value) {
  const std::string* found = options.Find(key);
  return found && *found == value;
}

}  // namespace

Steps<Wait> OfferToPlay(std::shared_ptr<Notification> notification, GameID game,
                        OrderedMap<std::string, std::string> options, LocalizedString message, LocalizedString title) {
  const bool isLive = hasOption(options, "matchType", KavonMatchTypes::LiveType);
  const auto question = isLive ? std::make_shared<ConfirmOrDenyPrompt>("prompt.readylivegame", "playonline.yourTurn")
                               : std::make_shared<ConfirmOrDenyPrompt>(message, title);
  question->WithFlavor(isLive ? "LiveNotificationPrompt" : "NotificationPrompt");

  const bool isBusy = IsWaitingRoomOpen() || SettingsFlowRuns();
  if (!isBusy && (isLive || hasOption(options, "matchType", KavonMatchTypes::CasualType)))
    co_yield DisplayKavonPrompt(KavonModalScope::Curtain, question);
  Notifications::Find().Acknowledge(notification);
  if (question->Result)
    co_yield std::make_shared<KavonPlayTurnCommand>(game) | WhileEnteringMatch() | OrElse(ShowEnteringFailure);
  else if (isLive && question->Resolved())
    co_yield ResignCasualGame(game, /*notifyOnFailure=*/true);
}

Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification) {
  const std::shared_ptr<PBMMatchFound> match = notification->PayloadAs<PBMMatchFound>();
  if (!Finder::FindOrThrow<PlayQueue>().ReceivedPBMMatchFound(*match)) {
    Notifications::Find().Acknowledge(notification);
    co_return;
  }
  std::vector<std::string> names;
  for (const AccountIDUsernameMetadata& player : match->playerSlots)
    if (!player.username.empty()) names.push_back(ShownName(player.username));
  const bool isChallenge = hasOption(match->gameOptions, "gameType", "FriendChallenge");
  co_yield Each(OfferToPlay(notification, match->gameID, match->gameOptions,
                            LocalizedString("multiplayer.matchCreated", {JoinString(names, ", ")}),
                            isChallenge ? "playonline.matchCreated" : "playonline.matchFound"));
}

FailablePtr ResignCasualGame(GameID game, bool notifyOnFailure) {
  const FailablePtr resigning = ResignFromGameRequest(game) | WaitingForServer();
  return notifyOnFailure ? resigning | OrShowError("dialogmessages.resignfromgame.failure") : resigning;
}

}  // namespace client::menus
