#pragma once

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// Beside the online host. When a turn of the local player's has ended in a match that is played turn by turn, it offers
// to go on to another one in which the others are waiting for that player.
class AsyncMatchTurnObserver final : public Component {
 public:
  RECORD(AsyncMatchTurnObserver);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }
  Steps<Wait> queryForMatchTurn();

  bool wasOwnTurn = false;
  RoutineHandle query;
  Subscription listening;
};

}  // namespace client::match
