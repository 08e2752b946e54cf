#pragma once

#include "game/abilities/kavon_ability.h"

// The two ways in which a player begins to craft. The craft itself is in game/cards/crafting.h.
namespace game {

// One of the actions of a faction: the player chooses a card of the hand.
class CraftAbility : public KavonAbilityDefinition, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit CraftAbility(KavonMatch& match);
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  std::vector<Entity*> craftableCards() const;
};

// Crafts the card that has it. The loop that offers it goes on with a craft that was interrupted.
class CardCraftAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit CardCraftAbility(KavonMatch& match);
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
