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

// Signs in, fetches the leaderboards, and shows them, or the reason for a failure.
Steps<Wait> RunLeaderboardFlow();

// The data of a row, except the player's name, which is in a BasicName.
struct LeaderboardScoreData : DataComponent {
  LeaderboardScoreData(int rank, double points, bool isLocalPlayer)
      : Rank(rank), Points(points), IsLocalPlayer(isLocalPlayer) {}

  int Rank;
  double Points;
  bool IsLocalPlayer;
};

// The tables for one game, or for all games together.
struct Leaderboard {
  // The best players, followed by the players whose ranks are near the user's. Nobody is listed twice.
  std::vector<DataCompositionPtr> AllRanks;
  std::vector<DataCompositionPtr> FriendRanks;
};

struct LeaderboardsData : DataComponent {
  Leaderboard ThisGame;
  // For all games that share the same accounts.
  Leaderboard AllGames;
  // The friends for whom FriendRanks was fetched, without the user.
  std::set<AccountID> Friends;
};

// Fetches all tables at the same time. Fails if one of them fails, except for the ranks around the user.
class LoadLeaderboards final : public IFailable {
 public:
  // An odd `relativeRankCount`, the number of ranks around the user, is raised by one.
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

// Shows one of the leaderboards, and fetches them again when the user's friends have changed.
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

  LeaderboardsData* boards = nullptr;  // part of the prompt's data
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
