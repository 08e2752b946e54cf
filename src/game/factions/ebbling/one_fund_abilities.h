#pragma once

#include "game/factions/ebbling/ebbling_ability.h"

// The abilities of the trading faction that cost a single fund.
namespace game {

class MovePieces;

// Commits a fund for one move. A move that the player cancels costs nothing.
class EbblingMoveAbility : public EbblingAbility, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit EbblingMoveAbility(KavonMatch& match)
      : EbblingAbility(match, abilities::EbblingMoveAbility, "EbblingMoveAbility") {}
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> record(std::shared_ptr<MovePieces> move);
};

// Commits a fund for one battle.
class EbblingBattleAbility : public EbblingAbility, public IResumableAbility, public ICancellableAbility {
 public:
  explicit EbblingBattleAbility(KavonMatch& match)
      : EbblingAbility(match, abilities::EbblingBattleAbility, "EbblingBattleAbility") {}
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// Commits a fund to draw a card.
class EbblingDrawAbility : public EbblingAbility, public ICancellableAbility {
 public:
  explicit EbblingDrawAbility(KavonMatch& match)
      : EbblingAbility(match, abilities::EbblingDrawAbility, "EbblingDrawAbility") {}
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context&) override { return {}; }
  Steps<ActionPtr> Action(Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// Spends a fund to place a warrior in any clearing on the river. If the supply is empty, the player must spend one of
// the faction's own warriors. This warrior returns to the supply, and is then placed.
class EbblingRecruitAbility : public EbblingAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit EbblingRecruitAbility(KavonMatch& match)
      : EbblingAbility(match, abilities::EbblingRecruitAbility, "EbblingRecruitAbility") {}
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

}  // namespace game
