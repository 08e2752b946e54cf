#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

// How a wanderer moves.
namespace game {

// Moves the pawn to a neighboring clearing. This costs a boot, or two if the clearing is hostile. A move that is
// canceled costs nothing.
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
