#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

namespace game {

// For any item, the wanderer gives a card of the clearing's suit to a player who is there, and may take an item that
// this player has crafted. Their relationship improves. Each choice goes into the playmat's record of the aid.
class WendrikAidAbility : public WendrikAbility, public IResumableAbility, public ICancellableAbility {
 public:
  explicit WendrikAidAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::WendrikAidAbility, "WendrikAidAbility") {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> aid();
  Steps<ActionPtr> settle(std::shared_ptr<AidInfo> record);
  Steps<ActionPtr> handOver(std::shared_ptr<AidInfo> record);
  Steps<ActionPtr> updateRelationship(KavonPlayerEntity* aided);
};

}  // namespace game
