#pragma once

#include <vector>

#include "game/factions/ebbling/ebbling_ability.h"

namespace game {

// Returns the trade post in the clearing, or nullptr if there is none.
Entity* TradePostIn(const Entity& clearing);

// Places a trade post and a warrior in a clearing, and scores two points. This costs two funds, which must be warriors
// of the faction that rules the clearing. The trade post has the clearing's suit. A clearing can hold only one.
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

  // Returns the clearings where the player could place a trade post from the supply with these funds, in the order of
  // the board.
  static std::vector<KavonBoardNode*> CanAddTradePostLocations(const EbblingCompanyPlayer& player, const Pieces& funds);

 private:
  std::vector<KavonBoardNode*> locations() const;
};

}  // namespace game
