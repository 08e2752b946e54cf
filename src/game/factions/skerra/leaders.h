#pragma once

#include "game/factions/skerra/skerra_action.h"

namespace game {

// The player chooses a leader among those who have yet to serve, and the viziers go to its columns. Once all have
// served, all may serve again.
class SelectLeader : public SkerraAction {
 public:
  SelectLeader(SkerraDynastiesPlayer& player, bool inTurmoil) : SkerraAction(player), inTurmoil(inTurmoil) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> appoint(Entity* leader);

  bool inTurmoil;
};

// Places the two viziers in the columns that the leader names.
class AssignViziers : public SkerraAction {
 public:
  using SkerraAction::SkerraAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
