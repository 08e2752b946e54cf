#include "client/menus/lobby/match_found.h"

#include <string>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/play_queue.h"
#include "client/menus/lobby/lobby_flow.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/online/notifications/notifications.h"
#include "client/shell/prompts/prompter.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "game/setup/game_options.h"

namespace client::menus {
namespace {

bool hasOption(const PBMMatchFound& match, std::string_view key, std::string_view value) {
  const std::string* found = match.gameOptions.Find(key);
  return found && *found == value;
}

// None for a kind of match that isn't asked about.
std::shared_ptr<ConfirmOrDenyPrompt> questionAbout(const PBMMatchFound& match) {
  if (hasOption(match, "matchType", KavonMatchTypes::LiveType)) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("prompt.readylivegame", "playonline.yourTurn");
    question->WithFlavor("LiveNotificationPrompt");
    return question;
  }
  if (!hasOption(match, "matchType", KavonMatchTypes::CasualType)) return nullptr;

  std::vector<std::string> names;
  for (const AccountIDUsernameMetadata& player : match.playerSlots)
    if (!player.username.empty()) names.push_back(ShownName(player.username));
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("multiplayer.matchCreated", {JoinString(names, ", ")}),
      hasOption(match, "gameType", "FriendChallenge") ? "playonline.matchCreated" : "playonline.matchFound");
  question->WithFlavor("NotificationPrompt");
  return question;
}

}  // namespace

Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification) {
  const std::shared_ptr<PBMMatchFound> match = notification->PayloadAs<PBMMatchFound>();
  const bool isNews = Finder::FindOrThrow<PlayQueue>().ReceivedPBMMatchFound(*match) && !IsWaitingRoomOpen();
  const bool isInSettings = KavonGenericPrompter::For(KavonModalScope::Settings)->IsPrompting();
  const auto question = isNews && !isInSettings ? questionAbout(*match) : nullptr;

  if (question) co_yield DisplayKavonPrompt(KavonModalScope::Curtain, question);
  if (Notifications::Find().Initialized()) Notifications::Find().Acknowledge(notification);
  if (!question || !question->Resolved()) co_return;
  if (question->Result)
    co_yield std::make_shared<KavonPlayTurnCommand>(match->gameID) | WhileEnteringMatch() | OrElse(ShowEnteringFailure);
  else if (hasOption(*match, "matchType", KavonMatchTypes::LiveType))
    co_yield ResignCasualGame(match->gameID, /*notifyOnFailure=*/true);
}

FailablePtr ResignCasualGame(GameID game, bool notifyOnFailure) {
  const FailablePtr resigning = ResignFromGameRequest(game) | WaitingForServer();
  return notifyOnFailure ? resigning | OrShowError("dialogmessages.resignfromgame.failure") : resigning;
}

}  // namespace client::menus
