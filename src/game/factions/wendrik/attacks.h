#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

// How a wanderer fights.
namespace game {

// Starts a battle in the pawn's clearing, and exhausts a sword for it.
class WendrikBattleAbility : public WendrikAbility, public IResumableAbility {
 public:
  explicit WendrikBattleAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikBattleAbility, "WendrikBattleAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override { return {}; }
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// Exhausts a crossbow to remove one enemy piece in the pawn's clearing. The piece must be a warrior if its faction has
// any there.
class WendrikStrikeAbility : public WendrikAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit WendrikStrikeAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikStrikeAbility, "WendrikStrikeAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  bool canBeTakenBack(const Entity& piece) const;
};

}  // namespace game
