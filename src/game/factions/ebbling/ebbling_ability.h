#pragma once

#include <string>

#include "game/abilities/kavon_ability.h"
#include "game/factions/pieces.h"

namespace game {

class EbblingCompanyPlayer;
class IEbblingJudgement;

// What the trading faction does in daylight. Its cost only tells whether there are funds for it: they are paid by the
// action, since the player may cancel the choice of them.
class EbblingAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  EbblingCompanyPlayer& trader() const;
  static IEbblingJudgement& judgementOf(const KavonAIChoiceContext& context);

  // For one that asks more after it is paid: notes down what it is used on, and the funds, for a match that is resumed
  // before it ends.
  Steps<ActionPtr> begin(const Entity* subject, Pieces funds) const;
  Steps<ActionPtr> end() const;

  // The results tell how often each ability was used.
  void countUse(const std::string& detail = "") const;
};

}  // namespace game
