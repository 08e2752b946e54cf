#pragma once

#include <functional>
#include <memory>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class PlayerSetupAction;
class VornboticPlayer;

// The rules by which an automated opponent sets up and takes its turn. Each function returns a new action, which never
// asks the opponent a question. During a turn, the action skips the steps that are already done according to the
// opponent's PlayerTurnLocation, so it can also continue an interrupted turn. The script itself has no state.
class ITurnScript {
 public:
  virtual ~ITurnScript() = default;

  virtual std::shared_ptr<PlayerSetupAction> Setup() const = 0;
  virtual ActionPtr Birdsong() const = 0;
  virtual ActionPtr Daylight() const = 0;
  virtual ActionPtr Evening() const = 0;

  // `make` creates the script for the faction of `bot`. The code of the computer players sets `make` when the program
  // starts. If it isn't set, a match can have automated opponents, but throws an exception when one of them has to
  // play.
  using Maker = std::function<std::unique_ptr<ITurnScript>(VornboticPlayer& bot)>;
  static inline Maker make;
};

}  // namespace game
