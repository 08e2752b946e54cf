/*
 * Signs the user out once the subscribers of LogoutEndorser have had their say. Logout() and those
 * subscribers share one LogoutRequest: confirmLogout() may put a question to the user and deny the
 * request, and Logout() looks at it when the endorsement has ended. LogOutConfirmation holds the
 * subscription that connects the two.
 */
#include "client/menus/account/logout.h"

#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"

namespace client::menus {
namespace {

Steps<Wait> confirmLogout(std::shared_ptr<LogoutRequest> request) {
  // A change of account passes without a question unless a seat would be lost; a plain logout is
  // always asked about.
  if (request->isChange && !WaitsForLiveMatch()) co_return;
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString(WaitsForLiveMatch() ? "account.logout.whilewaiting" : "account.logout.confirm",
                      {EscapedName(AccountProvider::Username())}),
      "account.logout");
  if (WaitsForLiveMatch()) question->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::Application, question);
  if (!question->Result) request->Deny();
}

}  // namespace

bool WaitsForLiveMatch() {
  const auto* lobby = Finder::TryFind<KavonLobbyGameProvider>();
  return lobby && lobby->GameInTheWay(/*live=*/true);
}

Steps<Wait> Logout() {
  const auto request = std::make_shared<LogoutRequest>();
  co_yield Finder::FindOrThrow<LogoutEndorser>().Endorse(request);
  // Nothing has been touched up to here, so a denied request leaves the account and the lobby as
  // they were.
  if (request->Denied) co_return;
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  if (auto* visit = Finder::TryFind<LobbyVisit>()) visit->Leave();
}

void LogOutConfirmation::onStart() { asking = OrThrow(Object().Find<LogoutEndorser>()).Subscribe(confirmLogout); }

DESCRIBE_RECORD(LogoutEndorser, void)
DESCRIBE_RECORD(LogOutConfirmation, void)

}  // namespace client::menus
