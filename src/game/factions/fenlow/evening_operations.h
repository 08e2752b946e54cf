#pragma once

#include "game/abilities/kavon_ability.h"

// What the officers of the insurgents lead in the evening, beside battles. Each takes one of the RemainingActions.
namespace game {

// A warrior goes back to the supply, and leaves a sympathy token in its clearing, which scores as usual.
class OrganizeAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit OrganizeAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::OrganizeAbility, "OrganizeAbility", {.phase = Phases::Evening}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
  int GetPossibleVPFromAbility(KavonPlayerEntity& player) override;
};

// One move. One that the player cancels costs nothing.
class FenlowAllianceMoveAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit FenlowAllianceMoveAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::FenlowAllianceMoveAbility, "FenlowAllianceMoveAbility",
                               {.phase = Phases::Evening}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// A warrior of the supply comes to a base. The player is asked which, if there are several.
class FenlowAllianceRecruitAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit FenlowAllianceRecruitAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::FenlowAllianceRecruitAbility, "FenlowAllianceRecruitAbility",
                               {.phase = Phases::Evening}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
