#pragma once

#include <vector>

#include "game/abilities/kavon_ability.h"

// A dominance card offers another way to win: who activates one scores no more, and has to rule clearings instead.
namespace game {

// Every faction can spend a card of the hand for a dominance card that lies open: one of its suit, or for a bird any.
class ClaimDominanceAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit ClaimDominanceAbility(KavonMatch& match);
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// Plays the dominance card that has this ability. A wanderer, who rules nothing, forms a coalition with it.
class ActivateDominanceAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit ActivateDominanceAbility(KavonMatch& match);
  using KavonAbilityDefinition::KavonAbilityDefinition;

  CostPtr Cost(const Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

bool HasActivatedDominance(const KavonPlayerEntity& player);

// Whom a wanderer may join: of the others who still score, all who tie for the fewest points.
std::vector<KavonPlayerEntity*> CoalitionPartnersFor(const KavonPlayerEntity& wanderer);

}  // namespace game
