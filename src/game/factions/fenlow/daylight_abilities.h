#pragma once

#include "game/abilities/kavon_ability.h"

// What the insurgents do with the cards of their hand, as often as they like.
namespace game {

// Cards join the supporters, one after the other, for as long as there is room. All of one use are taken back together.
class MobilizeAbility : public KavonAbilityDefinition, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit MobilizeAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::MobilizeAbility, "MobilizeAbility", {.phase = Phases::Daylight}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  std::vector<Entity*> mobilizableCards() const;
  Steps<ActionPtr> mobilize(Entity* card);
  Steps<ActionPtr> mobilizeMore();
};

// A card that matches a base makes a warrior of the supply an officer. Where a scenario asks for several cards, they
// are set aside until there are enough.
class TrainAbility : public KavonAbilityDefinition, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit TrainAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::TrainAbility, "TrainAbility", {.phase = Phases::Daylight}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  // A training that was interrupted is called off.
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  int cardsMissing() const;
  LocalizableTextVariables prompt() const;
  Steps<ActionPtr> setAsideMore();
  Steps<ActionPtr> train();
  ActionPtr returnSetAside() const;
};

}  // namespace game
