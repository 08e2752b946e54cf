#pragma once

#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "framework/menus/menus.h"
#include "framework/menus/rankings/points_toast.h"
#include "framework/online/rankings/queries.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/scroll_view.h"

namespace framework::menus {

// What there is to compare oneself by.
class RankingsMenu final : public DialogRenderer {
 public:
  void GoToChallenges();

  RECORD(RankingsMenu);
};

// Asks the game server for the best, or else for those around the user, and for the user's friends.
class ShowAndUpdateLeaderboards final : public Command {
 public:
  std::vector<LeaderBoardEntry> rankings, friendRankings;
  bool isAnswered = false;
  // Where the user stands in the first list; -1 for nowhere.
  int rankingIndex = -1;

 private:
  Steps<Wait> execute() override;
};

// The leaderboard of the game server: everybody beside the user's friends.
class LeaderboardDialogRenderer final : public DialogRenderer {
 public:
  Ref<ProviderInstantiator> rankingsList, friendsList;
  Ref<ScrollView> rankingsScrollRect;
  // Shows while the server has told of nobody.
  Ref<SceneObject> emptyRemark;
  // Tells what the user has won since the last look.
  Ref<TolvanePointsToastRenderer> toast;

  Steps<Wait> Show() override;
  // Has the user's own row in sight.
  void ChangingTab();

  RECORD(LeaderboardDialogRenderer);

 private:
  void announcePoints(const std::vector<LeaderBoardEntry>& rankings) const;

  int rankingIndex = -1;
};

}  // namespace framework::menus
