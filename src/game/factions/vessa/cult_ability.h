#pragma once

#include "game/abilities/kavon_ability.h"
#include "game/factions/vessa/vessa_judgement.h"

namespace game {

class VessaCultPlayer;

// A conspiracy or a ritual.
class CultAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  // The seat that has the ability, whoever is being asked.
  VessaCultPlayer& cult() const;

  static IVessaJudgement& judgementOf(const KavonAIChoiceContext& context);
  // The first target of the highest rank. Where none ranks above 0, it is the first of all, at rank 0.
  std::shared_ptr<AIChoice> bestTarget(const KavonAIChoiceContext& context, int (IVessaJudgement::*rankOf)(Entity&));
};

}  // namespace game
