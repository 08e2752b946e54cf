#pragma once

#include <memory>

#include "client/menus/continue/reconnectable_games.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace game {
struct GameResults;
}

namespace client::menus {

// Holds the user's online games, as the game service has last listed them. This object outlives the scenes, so a screen
// has something to show at once. It refreshes the list while the user is in the menus or at the results of a match.
class ReconnectableGamesProvider final : public Component {
 public:
  static constexpr double PollSeconds = 5;

  static ReconnectableGamesProvider& Find();

  // Empty while nobody is signed in.
  ReconnectableGamesData Data;

  // Asks for the list at once. Does nothing while a request is on its way, or if nobody is signed in. After a failure,
  // the games stay as they were.
  void Refresh();
  bool IsRefreshing() const { return !refreshing.Ended(); }
  // Returns whether the service has listed the current user's games.
  bool HasAnswered() const { return answered; }
  // Returns whether the last completed request has failed.
  bool HasFailed() const { return failed; }

  RECORD(ReconnectableGamesProvider);

 private:
  void onStart() override { Start(poll()); }
  void onUpdate() override { followUser(); }
  void followUser();
  Steps<Wait> poll();
  Steps<Wait> fetch();
  void dismissWhatWasTold();

  AccountID user;
  RoutineHandle refreshing;
  bool answered = false;
  bool failed = false;
};

// Returns the results with which the service has listed a finished game, or nullptr if they can't be read.
std::shared_ptr<const GameResults> StoredResultsOf(const ReconnectableGame& game);
// Takes a finished game off the user's list, here and at the service, and shows its results.
void ShowResultsAndDismiss(GameID game, std::shared_ptr<const GameResults> results);
// Like ShowResultsAndDismiss(), but for a user who doesn't want to see the results. The game still counts for
// achievements. If the service can't be told, the game stays listed for now, and `notifyOnFailure` shows the user a
// message.
Steps<Wait> DismissUnseen(GameID game, std::shared_ptr<const GameResults> results, bool notifyOnFailure);

}  // namespace client::menus
