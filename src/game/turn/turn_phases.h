#pragma once

#include <string>

#include "game/match/kavon_action.h"

namespace game {

// One turn of a player: birdsong, daylight and evening. Each phase begins with what all factions do, and then hands
// over to the player's own rules.
//
// Steps that are already done are skipped, so this action can also continue a resumed turn. If the player undoes a step
// of an earlier phase, the action ends, and has to run again to continue from there.
class PlayerTurnPhase : public KavonAction {
 public:
  explicit PlayerTurnPhase(KavonPlayerEntity& player) : KavonAction(player.match), player(player) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> startTurn();
  Steps<ActionPtr> birdsong();
  Steps<ActionPtr> daylight();
  Steps<ActionPtr> evening();
  Steps<ActionPtr> offerCards(CardTrait trait, std::string eventAfter);
  Steps<ActionPtr> enter(Phases phase, std::string header);
  bool isIn(Phases phase) const;
  bool at(int checkpoint) const { return player.CurrentTurnLocation() == checkpoint; }

  KavonPlayerEntity& player;
};

}  // namespace game
