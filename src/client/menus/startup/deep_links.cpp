#include "client/menus/startup/deep_links.h"

#include <memory>
#include <string>
#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/online/missed_match.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/foreign_words.h"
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
  co_yield Until{[] { return Whereabouts::InMenus() && !MissedMatch::Find().IsSought(); }};
  AccountProvider::Find().Out();
}

Steps<Wait> playDeepLink(URLPayload link) {
  if (replacesAnotherAccount(*link.platformToken)) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>(
        LocalizedString("deeplink.otheraccount", {NameInSentence(link.platformToken->ScreenName())}));
    co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
    if (!question->Result) co_return;
  }
  AccountProvider::Find().In(link.platformToken);

  const auto entering = std::make_shared<PlayVarneOnlineMatch>(*link.gameSession, link.rejoin);
  co_yield entering;
  if (entering->Status().Failed()) {
    co_yield Each(leaveStartUp());
    MissedMatch::Find().TellOfFailure(link.gameSession->Game(), entering->Status());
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
  if (!waiting) return false;
  following =
      Execute(playDeepLink(*std::exchange(waiting, std::nullopt)) | WithExceptionHandling() | Then(leaveStartUp()));
  return true;
}

void DeepLinks::onUpdate() {
  if (waiting && following.Ended() && Whereabouts::InMenus()) GoStraightToGame();
}

DESCRIBE_RECORD(DeepLinks, void)

}  // namespace client::menus
