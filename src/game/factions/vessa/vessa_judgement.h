#pragma once

#include "game/game.h"

namespace engine {
class Entity;
}

namespace game {

// Lets conspiracies and rituals ask a computer player of the cult how good it is to use them on a target. Anything that
// isn't worth doing has a rank of 0 or less. The profile of the cult implements this in addition to IAIProfile.
class IVessaJudgement {
 public:
  virtual ~IVessaJudgement() = default;

  virtual int RankOfConverting(Entity& warrior) = 0;
  virtual int RankOfSanctifying(Entity& building) = 0;
  // Returns the rank of the best crusade that begins with this warrior. The rank is the value of the move plus the
  // value of a battle at the destination.
  virtual int RankOfCrusadingWith(Entity& warrior) = 0;
  // Returns the lowest rank at which a battle is worth the acolytes that it costs.
  virtual int LeastRankOfBattle() = 0;

  virtual int RankOfBuildingIn(Entity& clearing) = 0;
  virtual int RankOfRecruitingIn(Entity& clearing) = 0;
  virtual int RankOfScoringWith(Entity& card) = 0;
  virtual int RankOfSacrificing() = 0;
};

}  // namespace game
