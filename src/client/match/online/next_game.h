#pragma once

#include <set>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "platform/ui/label.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// Asks the local player at the end of their turn whether to go on to another match that waits for them. Meant for
// online matches that are played turn by turn.
class AsyncMatchTurnObserver final : public Component {
 public:
  RECORD(AsyncMatchTurnObserver);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }
  Steps<Wait> queryForMatchTurn();

  // Whether the player has been asked something in the current turn.
  bool isPlaying = false;
  RoutineHandle query;
  std::vector<Subscription> listening;
};

// The service that remembers which games the user has visited, so that PlaymatNextGameButton leads to the others first.
// It outlives the scenes.
class NextGameProvider final : public Component {
 public:
  std::vector<GameID> previouslyVisitedGames;
  // The turns in other games to which the user didn't want to go. They aren't offered again.
  std::set<std::pair<GameID, int>> declinedTurns;

  RECORD(NextGameProvider);
};

// The button that shows how many online games wait for the user, and leads through them, one after the other. It exists
// in online matches that are played turn by turn, and in local matches except lessons.
class PlaymatNextGameButton final : public Component {
 public:
  Ref<SceneObject> button;
  Ref<Label> gameCount;
  Ref<Animator> animator;

  void GoToNextGame();
  // Draws attention to the button, if it is visible.
  void Hint() { animator->SetTrigger("Update"); }

  RECORD(PlaymatNextGameButton);

 private:
  void onStart() override;
  Steps<Wait> keepCount();
  Steps<Wait> updateCount();

  GameID next;
};

}  // namespace client::match
