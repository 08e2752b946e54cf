#pragma once

#include <set>
#include <string>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/failable.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/toggle.h"

namespace client::menus {

// Signs in, fetches the boards, and shows them, or why not.
Steps<Wait> RunLeaderboardFlow();

// A row has one, after its BasicName.
struct LeaderboardScoreData : DataComponent {
  LeaderboardScoreData(int rank, double points, bool isLocalPlayer)
      : Rank(rank), Points(points), IsLocalPlayer(isLocalPlayer) {}

  int Rank;
  double Points;
  bool IsLocalPlayer;
};

// Two tables of one product.
struct Leaderboard {
  // The best, followed by those around the player who aren't among them.
  std::vector<DataCompositionPtr> AllRanks;
  std::vector<DataCompositionPtr> FriendRanks;
};

struct LeaderboardsData : DataComponent {
  Leaderboard ThisGame;
  // Of all games that have the same accounts.
  Leaderboard AllGames;
  // Whom the second was asked for, beside the player.
  std::set<AccountID> Friends;
};

// Fetches all tables side by side. It fails when one of them does, but for those around the player.
class LoadLeaderboards final : public IFailable {
 public:
  // An odd count of rows around the player is raised by one.
  LoadLeaderboards(int topRankCount, int relativeRankCount)
      : topRankCount(topRankCount), relativeRankCount(relativeRankCount + relativeRankCount % 2) {}

  LeaderboardsData Data;

  ErrorInfo Status() const override { return status; }

 private:
  struct Fetches;

  Steps<Wait> execute() override;
  Fetches ask(const std::string& client, const std::vector<AccountID>& circle) const;

  const int topRankCount;
  const int relativeRankCount;
  ErrorInfo status;
};

// Shows one of the boards, and fetches them anew when the player has other friends than they were fetched for.
class LeaderboardPromptBehaviour final : public PromptBehaviour<> {
 public:
  Ref<ScrollView> list;
  Ref<ProviderInstantiator> rows;
  Ref<Toggle> friendsToggle, allGamesToggle;
  Ref<SceneObject> noScores;

  void Event_Toggle();
  void Event_Back();

  RECORD(LeaderboardPromptBehaviour);

 private:
  void initialize() override;
  void onDestroy() override { listening = nullptr; }
  void show();
  void followRoster();
  Steps<Wait> reload();

  LeaderboardsData* boards = nullptr;  // of the prompt's data
  Subscription listening;
  RoutineHandle reloading;
};

class LeaderboardRankRenderer final : public Subscriber<LeaderboardScoreData> {
 public:
  Ref<Label> rank, name, score;
  Ref<SceneObject> highlight;

  RECORD(LeaderboardRankRenderer);

 private:
  void modelChanged() override;
};

}  // namespace client::menus
