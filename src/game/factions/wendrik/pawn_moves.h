#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

// How a wanderer gets about.
namespace game {

// To a neighbouring clearing for a boot, or for two into a hostile one. A move that is cancelled costs nothing.
class WendrikMoveAbility : public WendrikAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit WendrikMoveAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikMoveAbility, "WendrikMoveAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
};

}  // namespace game
