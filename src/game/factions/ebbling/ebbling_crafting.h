#pragma once

#include "game/factions/ebbling/ebbling_ability.h"

namespace game {

// A card of the hand is paid for as for crafting: for each suit of its cost a fund is committed, and a trade post of
// that suit is used up for the turn.
class EbblingCraftingAbility : public EbblingAbility, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) final;
  TargetInformations Targets(Context& context) final;
  Steps<ActionPtr> Action(Context context) final;
  Steps<ActionPtr> Resume() final;

 protected:
  // Gives back the funds, and the use of the trade posts.
  Steps<ActionPtr> refund(const UndoNode* node) const;

 private:
  Pieces craftableCards() const;

  // What becomes of the card, once all is paid and the step has its undo node.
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

// The card is discarded without its effect, and a warrior of the supply becomes a payment.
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
