#pragma once

#include "game/abilities/kavon_ability.h"

namespace game {

// A battle as one action of a turn. The player chooses a piece, whose owner and clearing determine whom and where the
// player attacks. The industrial faction and the insurgents have this ability.
class BattleAbility : public KavonAbilityDefinition, public IResumableAbility {
 public:
  explicit BattleAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::BattleAbility, "BattleAbility", {.phase = Phases::Evening}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override { return {}; }  // a resumed match finishes the battle before it calls this
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
