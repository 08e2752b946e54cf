#include "client/menus/startup/deep_links.h"

#include <memory>
#include <string>
#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

bool replacesAnotherAccount(const PlatformToken& token) {
  const PlatformTokenPtr current = AccountProvider::Token();
  const PlatformTokenPtr& known = current ? current : AccountProvider::Find().LocalToken();
  return known && known->accountID != token.accountID;
}

Steps<Wait> leaveStartUp() {
  if (Whereabouts::Now() == Place::Starting) co_yield ReturnToLanding();
}

// A link to a match also signs the user in, with the account that plays there. When the user is back in the menus, this
// function signs out that account. Then the user's remembered account signs in again.
//
// The function waits while the user may still be taken back to the match, because the match needs the link's account.
Steps<Wait> signOutOnReturnToMenus() {
  co_yield Until{[] { return Whereabouts::InMenus() && !OwnMatches::Find().IsSeeking(); }};
  AccountProvider::Find().Out();
}

// Opens the match that a link names. The address of the match's server isn't taken from the link, because anybody could
// write a link to any server. Instead, the user's own game service is asked for the address.
Steps<Wait> playDeepLink(URLPayload link) {
  const FailablePtr service = RequireService(Prefs().GameURL);
  co_yield service;
  if (service->Status().Failed()) co_return;
  if (replacesAnotherAccount(*link.platformToken)) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>(
        LocalizedString("deeplink.otheraccount", {EscapedName(link.platformToken->ScreenName())}));
    co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
    if (!question->Result) co_return;
  }
  AccountProvider::Find().In(link.platformToken);

  // The user may have given up this match before. OwnMatches reads that from the preferences in the frame after the
  // sign-in, and has to forget it, because the user wants to play now.
  const GameID game = link.gameSession->Game();
  co_yield NextFrame{};
  OwnMatches::Find().Forget(game);

  const FailablePtr entering = std::make_shared<KavonPlayTurnCommand>(game) | WithServerSpinner();
  co_yield entering;
  if (const ErrorInfo failure = entering->Status(); failure.Failed()) {
    // A failure is shown to the user after the menus have opened. But if they already know about it, it is only
    // recorded, and this has to happen earlier. The menus search for a live match at once, and would otherwise take the
    // user back to this match, even if they have chosen to leave it.
    const bool isSettled = PlayMatchCommand::IsSettled(failure);
    if (isSettled) OwnMatches::Find().TellOfFailure(game, failure);
    co_yield Each(leaveStartUp());
    if (!isSettled) OwnMatches::Find().TellOfFailure(game, failure);
  }
  Execute(signOutOnReturnToMenus());
}

}  // namespace

void DeepLinks::onAwake() {
  listening = Device::Main().OnLink.Listen([this](const std::string& address) {
    std::optional<URLPayload> link = ReadDeepLink(address);
    if (!link) return LogWarning("Ignoring a link that names no game, or has no valid token");
    LogInfo("A link leads to the game {}", link->gameSession->Game().ToString());
    waiting = std::move(link);
  });
}

bool DeepLinks::GoStraightToGame() {
  // Without a game service, the link leads nowhere. It waits for the menus, where the user is told so.
  if (!waiting || (Prefs().GameURL.Get().empty() && !Whereabouts::InMenus())) return false;
  following =
      Execute(playDeepLink(*std::exchange(waiting, std::nullopt)) | WithExceptionHandling() | Then(leaveStartUp()));
  return true;
}

void DeepLinks::onUpdate() {
  if (waiting && following.Ended() && Whereabouts::InMenus()) GoStraightToGame();
}

DESCRIBE_RECORD(DeepLinks, void)

}  // namespace client::menus
