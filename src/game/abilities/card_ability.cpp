/*
 * Gives card abilities their player and piece questions, their scoring and their exhaustion. An
 * exhausting ability can be paid for while its carrier isn't exhausted; using it ties the
 * exhaustion to RefreshEvent(). RestoreState() builds the waits for that event again from what the
 * entities show: the carrier's place and state, and the child named Restorer.
 */
#include "game/abilities/card_ability.h"

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "game/abilities/costs.h"
#include "game/cards/exhaust.h"
#include "game/rules/gain_vp.h"

namespace game {

std::vector<KavonPlayerEntity*> CardAbility::OtherPlayers() const {
  // This is a copy, so erasing the player leaves the match's own list intact.
  std::vector<KavonPlayerEntity*> others = match.players;
  std::erase(others, &Player());
  return others;
}

TargetInformations CardAbility::ChoosePlayer(const std::vector<KavonPlayerEntity*>& players) const {
  return BuildEntityListTI(players, prompt(), {.kind = "SelectAPlayer"});
}

TargetInformations CardAbility::ChoosePiece(const std::vector<Entity*>& pieces) const {
  return BuildEntityListTI(pieces, prompt());
}

ActionPtr CardAbility::Score(KavonPlayerEntity& player, int points, UndoNode* undoNode) {
  return GainVP(player, points, "cardEffect", {.reportLog = false, .undoNode = undoNode});
}

// ---- Cards that are exhausted by their use

CostPtr ExhaustingCardAbility::Cost(const Context&) { return NotExhausted(Carrier()); }

ActionPtr ExhaustingCardAbility::ExhaustCard() { return Until(Make<Exhaust>(Carrier()), Event(RefreshEvent())); }

ActionPtr ExhaustingCardAbility::ExhaustCardWithRestorer() {
  const auto steps = [this]() -> Steps<ActionPtr> {
    co_yield ExhaustCard();
    Entity& restorer = Create<KavonEntity>(match, EntityNames::Restorer, &Player());
    // The restorer is already a child of the ability when AddEntity is yielded, and RestoreState()
    // looks for it there.
    restorer.MoveTo(*this);
    co_yield Make<AddEntity>(restorer);
    co_yield WhenOnce(Make<DestroyEntity>(restorer), Event(RefreshEvent()));
  };
  return AsAction(steps, match);
}

bool ExhaustingCardAbility::AwaitsRefresh() const {
  return Carrier().Parent()->name == EntityNames::PersistentArea && IsExhausted(Carrier());
}

std::vector<ActionPtr> ExhaustingCardAbility::RestoreState() {
  Entity* restorer = GetChild(EntityNames::Restorer);
  std::vector<ActionPtr> waits;
  // The card is already exhausted here, so only its refresh is scheduled. A restorer is reason
  // enough, even if AwaitsRefresh() is false.
  if (restorer || AwaitsRefresh()) waits.push_back(WhenOnce(Make<Unexhaust>(Carrier()), Event(RefreshEvent())));
  if (restorer) waits.push_back(WhenOnce(Make<DestroyEntity>(*restorer), Event(RefreshEvent())));
  return waits;
}

}  // namespace game
