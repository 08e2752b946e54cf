#pragma once

#include "game/abilities/kavon_ability.h"

// The two ways in which players begin to craft, except for the trading faction and automated opponents. The craft
// itself is in game/cards/crafting.h.
namespace game {

// An ability of a faction: the player chooses a card of the hand to craft.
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

// An ability of a card: the player crafts this card. If the match is left while a favor card is being crafted,
// finishCraft() in ability_loops.cpp completes the craft in the resumed match.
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
