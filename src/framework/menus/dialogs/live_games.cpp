#include "framework/menus/dialogs/live_games.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/menus/account/logout.h"
#include "client/menus/continue/games_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

Steps<Wait> denyDuringLiveGames(std::shared_ptr<LogoutRequest> request) {
  std::vector<std::string> names;
  for (const DataCompositionPtr& each : ReconnectableGamesProvider::Find().Data.Games())
    if (const ReconnectableGame& game = each->GetOne<ReconnectableGameData>().Game; game.IsLive && !game.IsComplete())
      names.push_back(game.GameName);
  if (names.empty()) co_return;
  request->Deny();
  auto& dialog = Finder::FindOrThrow<GamesListErrorDialog>();
  co_yield Each(dialog.WithMessage(L::LT("framework.logout.livegames"), names).ShowOnStack());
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
