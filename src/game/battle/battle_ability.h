#pragma once

#include "game/abilities/kavon_ability.h"

namespace game {

// A battle as one action of a turn: the player chooses a piece, which stands for its owner in its clearing. The
// industrial faction has this ability, and so have the insurgents.
class BattleAbility : public KavonAbilityDefinition, public IResumableAbility {
 public:
  explicit BattleAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::BattleAbility, "BattleAbility", {.phase = Phases::Evening}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override { return {}; }  // the battle itself has been finished by then
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
