#pragma once

#include "game/factions/ebbling/ebbling_ability.h"

namespace game {

// The base of the abilities that pay the crafting cost of a card in the hand. For each suit of the cost, the player
// commits a fund and uses up a matching trade post for the turn.
class EbblingCraftingAbility : public EbblingAbility, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) final;
  TargetInformations Targets(Context& context) final;
  Steps<ActionPtr> Action(Context context) final;
  Steps<ActionPtr> Resume() final;

 protected:
  // Refunds the funds that are recorded on `node`, and makes the trade posts usable again.
  Steps<ActionPtr> refund(const UndoNode* node) const;

 private:
  Pieces craftableCards() const;

  // Crafts or exports the card, after everything is paid. `undo` is the node that records the step.
  virtual Steps<ActionPtr> play(Entity* card, UndoNode* undo) = 0;
};

class EbblingCraftAbility : public EbblingCraftingAbility {
 public:
  explicit EbblingCraftAbility(KavonMatch& match)
      : EbblingCraftingAbility(match, abilities::EbblingCraftAbility, "EbblingCraftAbility") {}
  using EbblingCraftingAbility::EbblingCraftingAbility;

  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> play(Entity* card, UndoNode* undo) override;
};

// Discards a card without its effect, and moves a warrior from the supply to the player's payments.
class EbblingExportAbility : public EbblingCraftingAbility {
 public:
  explicit EbblingExportAbility(KavonMatch& match)
      : EbblingCraftingAbility(match, abilities::EbblingExportAbility, "EbblingExportAbility") {}
  using EbblingCraftingAbility::EbblingCraftingAbility;

  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> play(Entity* card, UndoNode* undo) override;
};

}  // namespace game
