#pragma once

#include "game/factions/skerra/skerra_action.h"

namespace game {

class MovePieces;

// Carries out one answer of the daylight, which is the target of its context: a card of the column in the place that
// was chosen, or whatever ability the player chose instead.
class SkerraDynastiesResolveDaylightAction : public SkerraAction {
 public:
  SkerraDynastiesResolveDaylightAction(SkerraDynastiesPlayer& player, DecreeTypes column)
      : SkerraAction(player), column(column) {}

  // The supply had fewer warriors than the card was to recruit.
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
