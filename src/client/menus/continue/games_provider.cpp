#include "client/menus/continue/games_provider.h"

#include <utility>

#include "client/match/online/game_service.h"
#include "client/match/results/game_results.h"
#include "client/online/account/account_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"

namespace client::menus {

ReconnectableGamesProvider& ReconnectableGamesProvider::Find() {
  return Finder::FindOrThrow<ReconnectableGamesProvider>();
}

Steps<Wait> ReconnectableGamesProvider::poll() {
  while (true) {
    while (!OnlineUser() || !Whereabouts::InMenus()) co_yield RealSeconds{0.5};
    Refresh();
    co_yield RealSeconds{PollSeconds};
  }
}

void ReconnectableGamesProvider::Refresh() {
  followUser();
  if (user && !IsRefreshing()) refreshing = Start(fetch());
}

void ReconnectableGamesProvider::followUser() {
  const AccountID now = OnlineUser();
  if (std::exchange(user, now) == now) return;
  refreshing.Stop();
  answered = failed = false;
  Data.Clear();
}

Steps<Wait> ReconnectableGamesProvider::fetch() {
  const auto listing = std::make_shared<GetReconnectableGames>();
  co_yield listing;
  // Without a network that answers with no games.
  failed = !listing->Games || Device::Main().Network() == Reachability::None;
  if (failed) co_return;
  answered = true;
  Data.UpdateWith(*listing->Games, user);
}

void ShowResultsAndDismiss(GameID game, std::shared_ptr<const GameResults> results) {
  // Where it fails, the game is listed again after the next start.
  const auto dismissing = ResignFromGameRequest(game);
  dismissing->Ignore404 = true;
  Execute(dismissing);
  ReconnectableGamesData& games = ReconnectableGamesProvider::Find().Data;
  const ReconnectableGame* listed = games.Find(game);
  Execute(std::make_shared<GameResultsCommand>(
      std::move(results), listed ? listed->Options : OrderedMap<std::string, std::string>(), dismissing));
  games.Remove(game);
}

DESCRIBE_RECORD(ReconnectableGamesProvider, void)

}  // namespace client::menus
