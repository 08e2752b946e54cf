#pragma once

#include "game/factions/skerra/skerra_action.h"

namespace game {

// Lets the player choose one of the leaders that have yet to serve, and moves the vizier cards to the decree columns of
// that leader. Once all have served, all can be chosen again.
class SelectLeader : public SkerraAction {
 public:
  SelectLeader(SkerraDynastiesPlayer& player, bool inTurmoil) : SkerraAction(player), inTurmoil(inTurmoil) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> appoint(Entity* leader);

  bool inTurmoil;
};

// Places the two viziers in the decree columns that the leader names.
class AssignViziers : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
