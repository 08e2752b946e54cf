#pragma once

#include "game/abilities/kavon_ability.h"

// The operations that the officers of the insurgents can carry out in the evening, besides battles. Each uses up one of
// the player's RemainingActions.
namespace game {

// Moves a warrior back to the supply and places a sympathy token in its clearing, which scores as usual.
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

// Moves warriors once, which costs an operation. A move that the player cancels costs nothing.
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

// Places a warrior from the supply at a base. If there are several bases, the player chooses one.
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
