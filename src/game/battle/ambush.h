#pragma once

#include <memory>
#include <vector>

#include "game/match/kavon_action.h"

namespace game {

class PerformBattle;

// Before the dice, the defender may play an ambush card, and the attacker may foil that with one of its own. An ambush
// that stands deals two hits. Each answer is saved before the next question, so this goes on where the battle stands.
class ChooseAmbushCards : public KavonAction {
 public:
  ChooseAmbushCards(std::shared_ptr<PerformBattle> damage, KavonMatch& match)
      : KavonAction(match), damage(std::move(damage)) {}

  // The ambush cards in the hand that suit the clearing, in the order of the hand.
  static std::vector<Entity*> GetValidAmbushCardsForPlayer(const KavonPlayerEntity& player, const Entity& clearing);

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> offerAmbush();
  Steps<ActionPtr> offerCounterAmbush();
  Steps<ActionPtr> playCards();
  Steps<ActionPtr> strike();

  std::shared_ptr<PerformBattle> damage;
};

}  // namespace game
