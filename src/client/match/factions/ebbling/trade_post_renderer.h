#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "game/enums.h"

namespace platform {
class Label;
}

namespace client::match {

// In a view of the Ebbling player: shows the player's trade posts of one suit. Each post that has left the supply lets
// the player craft once a turn, even after it is destroyed.
class TradePostRenderer final : public Observer {
 public:
  Suits suit = Suits::Invalid;
  // One for each trade post, with the children "InSupply", "InPlay", "Destroyed" and "Used".
  std::vector<Ref<SceneObject>> slots;
  // Shows how often the player can still craft with the suit in this turn.
  Ref<Label> craftsLeft;

  void DirtyUpdate() override;

  RECORD(TradePostRenderer);
};

}  // namespace client::match
