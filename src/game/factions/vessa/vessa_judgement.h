#pragma once

#include "game/game.h"

namespace engine {
class Entity;
}

namespace game {

// What conspiracies and rituals ask of a computer that plays the cult, beside what every IAIProfile knows: the rank of
// using one on a target. What isn't worth doing ranks 0 or less.
class IVessaJudgement {
 public:
  virtual ~IVessaJudgement() = default;

  virtual int RankOfConverting(Entity& warrior) = 0;
  virtual int RankOfSanctifying(Entity& building) = 0;
  // With the best destination for that warrior, and the battle there.
  virtual int RankOfCrusadingWith(Entity& warrior) = 0;
  // The least rank of a battle that is worth its acolytes.
  virtual int LeastRankOfBattle() = 0;

  virtual int RankOfBuildingIn(Entity& clearing) = 0;
  virtual int RankOfRecruitingIn(Entity& clearing) = 0;
  virtual int RankOfScoringWith(Entity& card) = 0;
  virtual int RankOfSacrificing() = 0;
};

}  // namespace game
