#pragma once

#include "engine/entities/ability.h"
#include "game/content/ability_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/match/kavon_match.h"

namespace game {

// An ability that does nothing, where a test only needs that it is there.
template <const AbilityID& id>
class StandInAbility : public AbilityDefinition {
 public:
  explicit StandInAbility(Match& match) : AbilityDefinition(match, "StandIn", nullptr) {}
  using AbilityDefinition::AbilityDefinition;

  AbilityID GetAbilityID() const override { return id; }
  Steps<ActionPtr> Action(Context) override { co_return; }
  std::shared_ptr<CostAction> Cost(const Context&) override { return nullptr; }
};

template <const AbilityID&... ids>
void EnterStandIns() {
  auto& factory = KavonArchetypes::Instance().abilityFactory;
  ((factory.HasEntry(ids) ? void() : factory.AddEntry<StandInAbility<ids>>(ids)), ...);
}

// For every ability of a card that has no class yet.
inline void EnterCardAbilities() {
  using namespace abilities;
  EnterStandIns<CardCraftAbility>();
}

}  // namespace game
