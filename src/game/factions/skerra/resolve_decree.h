#pragma once

#include "game/factions/skerra/skerra_action.h"

namespace game {

class MovePieces;

// Carries out what the player has chosen in daylight. This is either a card in this column of the decree and what it
// acts on, or an ability. Run this action with `Targeting(action, question)`, which passes the player's answer to it.
class SkerraDynastiesResolveDaylightAction : public SkerraAction {
 public:
  SkerraDynastiesResolveDaylightAction(SkerraDynastiesPlayer& player, DecreeTypes column)
      : SkerraAction(player), column(column) {}

  // Set when the supply had fewer warriors than the card had to recruit.
  bool enterTurmoil = false;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> resolve(Entity* card, Entity* play);
  Steps<ActionPtr> recruit(Entity* card, KavonBoardNode* clearing);
  Steps<ActionPtr> recordMove(Entity* card, std::shared_ptr<MovePieces> move);
  Steps<ActionPtr> build(Entity* card, KavonBoardNode* clearing);
  Steps<ActionPtr> recordBadSelection();

  DecreeTypes column;
};

}  // namespace game
