#pragma once

#include <memory>

#include "client/menus/continue/reconnectable_games.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace game {
struct GameResults;
}

namespace client::menus {

// The service that knows the user's online games, as the game service has last told them. It outlives the scenes, so a
// screen has something to show at once. It keeps asking while the user is in the menus or at results.
class ReconnectableGamesProvider final : public Component {
 public:
  static constexpr double PollSeconds = 5;

  static ReconnectableGamesProvider& Find();

  // Empty while nobody is signed in.
  ReconnectableGamesData Data;

  // For those who can't wait until it asks again. Does nothing while a request is on its way, or nobody is signed in. A
  // failure leaves the games as they were.
  void Refresh();
  bool IsRefreshing() const { return !refreshing.Ended(); }
  // Whether it has told the games of whoever is signed in.
  bool HasAnswered() const { return answered; }
  // Whether the last request that has ended brought no list.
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

// Takes a finished game off the user's list, here and at the service, and changes to its results.
void ShowResultsAndDismiss(GameID game, std::shared_ptr<const GameResults> results);
// The same for who doesn't want to see them: it counts all the same. It stays listed where the service can't be told,
// of which the user hears on request.
Steps<Wait> DismissUnseen(GameID game, std::shared_ptr<const GameResults> results, bool notifyOnFailure);

}  // namespace client::menus
