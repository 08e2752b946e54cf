#pragma once

#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "framework/menus/menus.h"
#include "framework/menus/rankings/points_toast.h"
#include "framework/online/rankings/queries.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/scroll_view.h"

namespace framework::menus {

// Leads to the user's achievements and to the leaderboards.
class RankingsMenu final : public DialogRenderer {
 public:
  void GoToChallenges();

  RECORD(RankingsMenu);
};

// Requests two lists from the server. `rankings` has the best players. If the user is ranked lower, it has the players
// ranked around the user instead. `friendRankings` has the user's friends.
class ShowAndUpdateLeaderboards final : public Command {
 public:
  std::vector<LeaderBoardEntry> rankings, friendRankings;
  bool isAnswered = false;
  // The row of `rankings` to scroll to: the user's, or 1 if they have none. -1 until this is known.
  int rankingIndex = -1;

 private:
  Steps<Wait> execute() override;
};

// The leaderboard of the game server. It shows the two lists that ShowAndUpdateLeaderboards requests.
class LeaderboardDialogRenderer final : public DialogRenderer {
 public:
  Ref<ProviderInstantiator> rankingsList, friendsList;
  Ref<ScrollView> rankingsScrollRect;
  // Says why there are no rankings.
  Ref<SceneObject> emptyRemark;
  // Announces the points that the user has won since the leaderboard was last shown.
  Ref<TolvanePointsToastRenderer> toast;

  Steps<Wait> Show() override;
  // Scrolls to the user's own row.
  void ChangingTab();

  RECORD(LeaderboardDialogRenderer);

 private:
  void announcePoints(const std::vector<LeaderBoardEntry>& rankings) const;

  int rankingIndex = -1;
};

}  // namespace framework::menus
