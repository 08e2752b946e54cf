#pragma once

#include "game/game.h"

namespace engine {
class Entity;
}

namespace game {

// What the abilities of a wanderer ask of the computer that plays it: how each target on offer ranks.
class IWendrikJudgement {
 public:
  virtual ~IWendrikJudgement() = default;

  // A piece of another faction in the pawn's clearing.
  virtual int BattleRank(const Entity& piece) = 0;
  virtual int StrikeRank(const Entity& piece) = 0;
  virtual int AidRank(const Entity& piece) = 0;
  // The best battle that the owner of the piece could be made to fight.
  virtual int InstigateRank(const Entity& attackingPiece) = 0;

  virtual int ExploreRank(const Entity& clearing) = 0;
  virtual int ScorchRank(const Entity& clearing) = 0;
  virtual int RepairRank(const Entity& item) = 0;
  virtual int SalvageRank(const Entity& card) = 0;
};

}  // namespace game
