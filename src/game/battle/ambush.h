#pragma once

#include <memory>
#include <vector>

#include "game/match/kavon_action.h"

namespace game {

class PerformBattle;

// Before the dice are rolled, the defender may play an ambush card, and the attacker may cancel it with another one. An
// ambush that isn't canceled deals two hits. Each answer is saved before the next question, so a resumed match
// continues where the battle was left.
class ChooseAmbushCards : public KavonAction {
 public:
  ChooseAmbushCards(std::shared_ptr<PerformBattle> damage, KavonMatch& match)
      : KavonAction(match), damage(std::move(damage)) {}

  // Returns the ambush cards in the hand that fit the suit of the clearing, in the order of the hand.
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
