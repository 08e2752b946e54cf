#pragma once

#include "game/abilities/kavon_ability.h"
#include "game/factions/vessa/vessa_judgement.h"

namespace game {

class VessaCultPlayer;

// The base class of conspiracies and rituals.
class CultAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  // Returns the player who has the ability, even while another player is being asked.
  VessaCultPlayer& cult() const;

  static IVessaJudgement& judgementOf(const KavonAIChoiceContext& context);
  // Returns a computer player's choice of the target for which `rankOf` is highest; of several equal ones, the first.
  // If no target has a rank above 0, returns the choice of the first target, with the rank 0.
  std::shared_ptr<AIChoice> bestTarget(const KavonAIChoiceContext& context, int (IVessaJudgement::*rankOf)(Entity&));
};

}  // namespace game
