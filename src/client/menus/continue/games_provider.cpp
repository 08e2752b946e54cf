#include "client/menus/continue/games_provider.h"

#include <utility>
#include <vector>

#include "client/match/online/game_service.h"
#include "client/match/results/ended_matches.h"
#include "client/match/results/game_results.h"
#include "client/online/account/account_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/records/game_messages.h"
#include "platform/device/device.h"

namespace client::menus {
namespace {

// Returns an empty map if the game isn't listed.
OrderedMap<std::string, std::string> optionsOf(GameID game) {
  const ReconnectableGame* listed = ReconnectableGamesProvider::Find().Data.Find(game);
  return listed ? listed->Options : OrderedMap<std::string, std::string>();
}

}  // namespace

ReconnectableGamesProvider& ReconnectableGamesProvider::Find() {
  return Finder::FindOrThrow<ReconnectableGamesProvider>();
}

Steps<Wait> ReconnectableGamesProvider::poll() {
  while (true) {
    // Waits until the user is in the menus, or sees the results of a match. The list is refreshed on the results
    // screen, too, because a refresh also removes finished games from the service's list, if the user knows their
    // results. So the game is removed even if the user closes the program on that screen.
    while (!OnlineUser() || !(Whereabouts::InMenus() || Whereabouts::Now() == Place::Results))
      co_yield RealSeconds{0.5};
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
  // Without a network, GetReconnectableGames gives an empty list instead of a failure.
  failed = !listing->Games || Device::Main().Network() == Reachability::None;
  if (failed) co_return;
  answered = true;
  Data.UpdateWith(*listing->Games, user);
  dismissWhatWasTold();
}

// Dismisses the finished games whose end the user already knows. If these games stayed listed, they would count for
// achievements again on the user's other devices.
void ReconnectableGamesProvider::dismissWhatWasTold() {
  std::vector<GameID> told;
  for (const DataCompositionPtr& row : Data.Games()) {
    const ReconnectableGame& game = row->GetOne<ReconnectableGameData>().Game;
    if (game.IsComplete() && EndedMatches::Find().IsAcknowledged(game.ID)) told.push_back(game.ID);
  }
  for (const GameID& game : told) {
    Data.Remove(game);
    Execute(std::make_shared<ResignCasualGame>(game, /*notifyOnFailure=*/false));
  }
}

std::shared_ptr<const GameResults> StoredResultsOf(const ReconnectableGame& game) {
  Value stored;
  JSON::TryDeserialize(game.Results, stored);
  return stored.AsObject<GameResults>();
}

void ShowResultsAndDismiss(GameID game, std::shared_ptr<const GameResults> results) {
  const auto dismissing = std::make_shared<ResignCasualGame>(game, /*notifyOnFailure=*/false);
  Execute(dismissing);
  const OrderedMap<std::string, std::string> options = optionsOf(game);
  EndedMatches::Find().RecordEndElsewhere(*results, options, dismissing);
  Execute(std::make_shared<GameResultsCommand>(std::move(results), options));
  ReconnectableGamesProvider::Find().Data.Remove(game);
}

Steps<Wait> DismissUnseen(GameID game, std::shared_ptr<const GameResults> results, bool notifyOnFailure) {
  const auto dismissing = std::make_shared<ResignCasualGame>(game, notifyOnFailure);
  if (results) EndedMatches::Find().RecordEndElsewhere(*results, optionsOf(game), dismissing);
  EndedMatches::Find().MarkAcknowledged(game);
  co_yield dismissing;
  if (dismissing->Status().Succeeded()) ReconnectableGamesProvider::Find().Data.Remove(game);
}

DESCRIBE_RECORD(ReconnectableGamesProvider, void)

}  // namespace client::menus
