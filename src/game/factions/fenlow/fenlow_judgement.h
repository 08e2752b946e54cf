#pragma once

#include <optional>

#include "game/game.h"

namespace game {

class KavonBoardNode;

// What the evening operations ask of a computer that plays the insurgents, beside what every IAIProfile knows.
class IFenlowJudgement {
 public:
  virtual ~IFenlowJudgement() = default;

  // What it is worth to have warriors there.
  virtual int ValueOfClearing(const KavonBoardNode& clearing) = 0;
  // The most that an attack on any rival there is worth; none when no rival has pieces there.
  virtual std::optional<int> BestEnemyClearingValue(const KavonBoardNode& clearing) = 0;
  // How hard the enemies in and around a clearing press on the player's warriors, if those were so many more.
  virtual int ThreatLevel(const KavonBoardNode& location, int friendlyDiff) = 0;
  // Whether the move would walk into the strength of the industrial faction.
  virtual bool IsProtectedKeep(const KavonBoardNode& source, const KavonBoardNode& destination) = 0;
};

}  // namespace game
