#pragma once

#include <vector>

#include "game/factions/ebbling/ebbling_ability.h"

namespace game {

// The one that stands there, or none.
Entity* TradePostIn(const Entity& clearing);

// Two funds of whoever rules a clearing are spent for a trade post of its suit there, which comes with a warrior and
// scores two points. A clearing holds one at most.
class EbblingEstablishTradePostAbility : public EbblingAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit EbblingEstablishTradePostAbility(KavonMatch& match)
      : EbblingAbility(match, abilities::EbblingEstablishTradePostAbility, "EbblingEstablishTradePostAbility") {}
  using EbblingAbility::EbblingAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
  int GetPossibleVPFromAbility(KavonPlayerEntity& player) override;

  static constexpr int Price = 2;

  // Where one of the trade posts of the supply could go if these were the funds, in the order of the board.
  static std::vector<KavonBoardNode*> CanAddTradePostLocations(const EbblingCompanyPlayer& player, const Pieces& funds);

 private:
  std::vector<KavonBoardNode*> locations() const;
};

}  // namespace game
