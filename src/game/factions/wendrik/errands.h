#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

// Abilities of all wanderers that involve no other player: exploring ruins, completing quests and repairing items.
namespace game {

// Exhausts a torch to take an item from the ruin in the pawn's clearing, and scores a point for it. A ruin without
// items is removed from the board.
class WendrikExploreAbility : public WendrikAbility, public IResumableAbility {
 public:
  explicit WendrikExploreAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikExploreAbility, "WendrikExploreAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> explore(Entity* ruin);
  Steps<ActionPtr> resolve(Entity* ruin, Entity* item);
};

// Exhausts the two items that a quest with the suit of the pawn's clearing asks for. The reward is two cards, or a
// point for each quest of that suit that the wanderer has completed, including this one.
class WendrikQuestAbility : public WendrikAbility, public ICancellableAbility {
 public:
  explicit WendrikQuestAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikQuestAbility, "WendrikQuestAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> complete(Entity* quest);
};

// Uses a hammer to repair one item.
class WendrikRepairAbility : public WendrikAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit WendrikRepairAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikRepairAbility, "WendrikRepairAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
