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

// Whoever is remembered then signs in again. As long as a way leads back to the match, it takes this login.
Steps<Wait> signOutOnReturnToMenus() {
  co_yield Until{[] { return Whereabouts::InMenus() && !OwnMatches::Find().IsSeeking(); }};
  AccountProvider::Find().Out();
}

// Anybody can write a link. So it only names the match, and the user's own game service says where that is played.
Steps<Wait> playDeepLink(URLPayload link) {
  if (Prefs().GameURL.Get().empty())
    co_return ShowEnteringFailure({PlayVarneOnlineMatch::NoContext, nullptr, "There is no game service"});
  if (replacesAnotherAccount(*link.platformToken)) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>(
        LocalizedString("deeplink.otheraccount", {EscapedName(link.platformToken->ScreenName())}));
    co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
    if (!question->Result) co_return;
  }
  AccountProvider::Find().In(link.platformToken);

  // The user may have given up the match before, which is remembered from the next frame on.
  const GameID game = link.gameSession->Game();
  co_yield NextFrame{};
  OwnMatches::Find().Forget(game);

  const FailablePtr entering = std::make_shared<KavonPlayTurnCommand>(game) | WithServerSpinner();
  co_yield entering;
  if (const ErrorInfo failure = entering->Status(); failure.Failed()) {
    // In the menus a live match is sought at once, and whoever has chosen to leave it would be led there again.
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
  // Without a service it leads nowhere, and the menus tell that.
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
