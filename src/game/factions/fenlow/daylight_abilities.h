#pragma once

#include "game/abilities/kavon_ability.h"

// The abilities with which the insurgents use the cards in their hand, besides crafting. Each can be used any number of
// times.
namespace game {

// Moves cards from the hand to the pile of supporters, one by one, for as long as there is room. A single undo returns
// all of these cards to the hand.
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

// Discards a card that matches a base. In return, a warrior from the supply becomes an officer. If a scenario requires
// several cards, they are set aside until there are enough.
class TrainAbility : public KavonAbilityDefinition, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit TrainAbility(KavonMatch& match)
      : KavonAbilityDefinition(match, abilities::TrainAbility, "TrainAbility", {.phase = Phases::Daylight}) {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  // Cancels a training that was interrupted, and moves the cards that were set aside back to the hand.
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
