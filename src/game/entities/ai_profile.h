#pragma once

#include <functional>
#include <memory>

#include "game/game.h"

namespace foundation {
struct SelectionMessage;
}

namespace game {

class KavonPlayerEntity;

// The judgement of a computer player, as far as the rules ask for it.
class IAIProfile {
 public:
  virtual ~IAIProfile() = default;

  // Answers a question that the match waits for, by writing to the match.
  virtual void MakeChoice(const std::shared_ptr<SelectionMessage>& question) = 0;
  // How near the player is to victory.
  virtual int ProgressTowardsVictory() = 0;

  // Makes the profile of a seat by its faction. The computer players set this when the program starts; without them,
  // seats answer at random.
  using Maker = std::function<std::unique_ptr<IAIProfile>(KavonPlayerEntity& player)>;
  static inline Maker make;
};

}  // namespace game
