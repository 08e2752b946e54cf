#pragma once

#include "game/game.h"

namespace engine {
class Entity;
}

namespace game {

// Implemented by computer players: how the possible targets of most of a wanderer's abilities rank.
class IWendrikJudgement {
 public:
  virtual ~IWendrikJudgement() = default;

  // These three return how good a target `piece` is. It belongs to another faction, and is where the pawn stands.
  virtual int BattleRank(const Entity& piece) = 0;
  virtual int StrikeRank(const Entity& piece) = 0;
  virtual int AidRank(const Entity& piece) = 0;
  // Returns how good the best battle is that the owner of `attackingPiece` could be made to fight.
  virtual int InstigateRank(const Entity& attackingPiece) = 0;

  virtual int ExploreRank(const Entity& clearing) = 0;
  virtual int ScorchRank(const Entity& clearing) = 0;
  virtual int RepairRank(const Entity& item) = 0;
  virtual int SalvageRank(const Entity& card) = 0;
};

}  // namespace game
