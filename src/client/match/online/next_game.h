#pragma once

#include <vector>

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "platform/ui/label.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// In a game at the service. When a turn of the local player's has ended in a match that is played turn by turn, it
// offers to go on to another one in which the others are waiting for that player.
class AsyncMatchTurnObserver final : public Component {
 public:
  RECORD(AsyncMatchTurnObserver);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }
  Steps<Wait> queryForMatchTurn();

  // Since the player was asked something in the turn that runs.
  bool isPlaying = false;
  RoutineHandle query;
  std::vector<Subscription> listening;
};

// The service that remembers through which games the user has gone from table to table. It outlives the scenes.
class NextGameProvider final : public Component {
 public:
  std::vector<GameID> previouslyVisitedGames;

  RECORD(NextGameProvider);
};

// The button that tells how many games at the service wait for the user, and leads through them, one after the other.
// It is there in one that is played turn by turn, and in a match of this device.
class PlaymatNextGameButton final : public Component {
 public:
  Ref<SceneObject> button;
  Ref<Label> gameCount;
  Ref<Animator> animator;

  void GoToNextGame();
  // Draws the eye to the button, if it is there.
  void Hint() { animator->SetTrigger("Update"); }

  RECORD(PlaymatNextGameButton);

 private:
  void onStart() override;
  Steps<Wait> keepCount();
  Steps<Wait> updateCount();

  GameID next;
};

}  // namespace client::match
