#include "framework/menus/dialogs/live_games.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/menus/account/logout.h"
#include "client/menus/continue/games_provider.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

// Denies the request to sign out if the user takes part in a live game. Refreshes the list of games first, because
// games may have begun or ended. If the service doesn't answer, the user may sign out.
Steps<Wait> denyDuringLiveGames(std::shared_ptr<LogoutRequest> request) {
  const Ref<ReconnectableGamesProvider> games = &ReconnectableGamesProvider::Find();
  const auto whileRefreshing = [games] { return games && games->IsRefreshing(); };
  // The list of a refresh that is already in progress may lack a game that has just begun, so refresh again after it.
  const auto refresh = [games] {
    if (games) games->Refresh();
  };
  const FailablePtr listing =
      AsCommand(While{whileRefreshing}) | Then(refresh) | Then(AsCommand(While{whileRefreshing})) | WaitingForServer();
  co_yield listing;
  // Don't use IsRefreshing() to find out whether the request timed out: another refresh may have begun by now.
  if (!games || listing->Status().Failed() || games->HasFailed()) co_return;

  std::vector<std::string> names;
  for (const DataCompositionPtr& each : games->Data.Games())
    if (const ReconnectableGame& game = each->GetOne<ReconnectableGameData>().Game; game.IsLive && !game.IsComplete())
      names.push_back(game.GameName);
  if (names.empty()) co_return;
  request->Deny();
  const Ref<GamesListErrorDialog> dialog = &Finder::FindOrThrow<GamesListErrorDialog>();
  co_yield Each(dialog->WithMessage(L::LT("framework.logout.livegames"), names).ShowOnStack());
  // Wait, because the flow that asked for the sign-out goes on after this, and may open a prompt.
  if (dialog) co_yield Each(dialog->WaitUntilHidden());
}

}  // namespace

GamesListErrorDialog& GamesListErrorDialog::WithMessage(const std::string& text,
                                                        const std::vector<std::string>& gameNames) {
  message->SetText(text);
  gameList->SetText(fmt::format("{}", fmt::join(gameNames, "\n")));
  return *this;
}

void LiveGamesKeepAccount::onStart() {
  asking = OrThrow(Object().Find<LogoutEndorser>()).Subscribe(denyDuringLiveGames);
}

DESCRIBE_RECORD(GamesListErrorDialog, DialogRenderer, MEMBER(message, "message"), MEMBER(gameList, "gameList"))
DESCRIBE_RECORD(LiveGamesKeepAccount, void)

}  // namespace framework::menus
