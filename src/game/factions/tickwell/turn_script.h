#pragma once

#include <functional>
#include <memory>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class PlayerSetupAction;
class VornboticPlayer;

// How an automated opponent sets up and takes its turn. Each operation answers a fresh action that asks the opponent
// nothing and goes on at the turn location; the script itself remembers nothing.
class ITurnScript {
 public:
  virtual ~ITurnScript() = default;

  virtual std::shared_ptr<PlayerSetupAction> Setup() const = 0;
  virtual ActionPtr Birdsong() const = 0;
  virtual ActionPtr Daylight() const = 0;
  virtual ActionPtr Evening() const = 0;

  // Makes the script of a seat by its faction. The computer players set this when the program starts; without them, an
  // automated opponent sits at the table, but refuses to play.
  using Maker = std::function<std::unique_ptr<ITurnScript>(VornboticPlayer& bot)>;
  static inline Maker make;
};

}  // namespace game
