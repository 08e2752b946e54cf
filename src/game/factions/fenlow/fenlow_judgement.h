#pragma once

#include <optional>

#include "game/game.h"

namespace game {

class KavonBoardNode;

// How a computer player of the insurgents judges the situation on the board. The abilities of the evening use these
// functions, in addition to those of IAIProfile, to find the best choice.
class IFenlowJudgement {
 public:
  virtual ~IFenlowJudgement() = default;

  // Returns how much it is worth to have warriors in the clearing.
  virtual int ValueOfClearing(const KavonBoardNode& clearing) = 0;
  // Returns the value of attacking the most worthwhile rival in the clearing, or nullopt if there is nobody to attack.
  virtual std::optional<int> BestEnemyClearingValue(const KavonBoardNode& clearing) = 0;
  // Returns how strongly the enemies in and around the clearing would threaten the player there, if the player had
  // `friendlyDiff` more warriors in the clearing than now.
  virtual int ThreatLevel(const KavonBoardNode& location, int friendlyDiff) = 0;
  // Returns whether the warriors of the industrial faction at the destination are too strong for this move. Despite the
  // name, returns false if the keep is there.
  virtual bool IsProtectedKeep(const KavonBoardNode& source, const KavonBoardNode& destination) = 0;
};

}  // namespace game
