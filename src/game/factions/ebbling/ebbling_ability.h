#pragma once

#include <string>

#include "game/abilities/kavon_ability.h"
#include "game/factions/pieces.h"

namespace game {

class EbblingCompanyPlayer;
class IEbblingJudgement;

// An ability that the trading faction can use in daylight. Cost() only checks whether it can be used. The funds are
// paid later, in Action(), because the player first has to choose them, and may cancel this choice.
class EbblingAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  EbblingCompanyPlayer& trader() const;
  static IEbblingJudgement& judgementOf(const KavonAIChoiceContext& context);

  // For abilities that go on after they are paid for. begin() records the ability, its subject and the funds that have
  // paid for it, so that a resumed match can continue. end() clears the record.
  Steps<ActionPtr> begin(const Entity* subject, Pieces funds) const;
  Steps<ActionPtr> end() const;

  // Counts a use of the ability for the results of the match, under its name followed by `detail`.
  void countUse(const std::string& detail = "") const;
};

}  // namespace game
