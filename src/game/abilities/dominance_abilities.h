#pragma once

#include <vector>

#include "game/abilities/kavon_ability.h"

// A dominance card offers another way to win. A player who activates one no longer scores points, and has to rule
// clearings instead.
namespace game {

// A player of any faction can spend a card of the hand to take a dominance card of the same suit that was discarded. A
// bird card can be spent for any of them.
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

// Plays the dominance card that has this ability. A wanderer, who rules no clearings, uses it to form a coalition.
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

// Returns the players with whom a wanderer may form a coalition: all who tie for the fewest points, not counting those
// who have activated a dominance card.
std::vector<KavonPlayerEntity*> CoalitionPartnersFor(const KavonPlayerEntity& wanderer);

}  // namespace game
