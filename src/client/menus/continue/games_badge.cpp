/*
 * Shows on the menus how many games wait for the user's move, and whether there are games to
 * continue at all. Both components read ReconnectableGamesProvider, the badge as a view of its
 * data and the button's visibility on each update.
 */
#include "client/menus/continue/games_badge.h"

#include <string>

#include "client/online/account/account_provider.h"
#include "client/shell/settings/prefs.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {

void ContinueGamesBadge::dirtyUpdate() {
  const std::size_t waiting = Model()->OwnTurnCount();
  backer->SetActive(waiting > 0);
  count->SetText(std::to_string(waiting));
}

void ContinueGameVisibility::onUpdate() {
  const ReconnectableGamesProvider& games = ReconnectableGamesProvider::Find();
  PrefDefinition<bool>& hadGames = Prefs().LastLoginHadGamesToContinue;
  // One side says that there were games, the other that there are none, so equal values mean that
  // the preference is outdated. It is written only then, not on each update.
  if (games.HasAnswered() && hadGames.Get() == games.Data.Games().empty()) hadGames.Set(!hadGames.Get());
  // Also shows the button while nobody is signed in, if a remembered account can be signed in automatically.
  continueButton->SetActive(hadGames.Get() && (AccountProvider::Token() || AccountProvider::Find().CanResumeSignIn()));
}

DESCRIBE_RECORD(ContinueGameVisibility, void, MEMBER(continueButton, "continueButton"))
DESCRIBE_RECORD(ContinueGamesBadge, void, MEMBER(backer, "backer"), MEMBER(count, "count"))

}  // namespace client::menus
