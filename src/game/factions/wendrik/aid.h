#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

namespace game {

// The wanderer exhausts any item and gives a card that matches the clearing to a player who has pieces there. It may
// take an item that this player has crafted, and their relationship may improve. Each choice is recorded in the
// playmat's AidInfo.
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
