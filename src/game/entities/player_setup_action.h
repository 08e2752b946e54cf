#pragma once

#include "game/match/kavon_action.h"

namespace game {

// Sets up a faction before the first turn.
class PlayerSetupAction : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // Whether the player is asked for anything. In pass-and-play the device is handed over then.
  virtual bool RequiresPlayerInput() const = 0;
};

}  // namespace game
