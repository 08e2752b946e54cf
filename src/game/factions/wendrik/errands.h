#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

// What a wanderer does on its own.
namespace game {

// A torch finds an item in the ruin of the pawn's clearing, and scores a point. An empty ruin leaves the board.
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

// The two items that a quest of the clearing's suit asks for earn two cards, or a point for each quest of that suit.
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

// A hammer repairs one item.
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
