#pragma once

#include <optional>
#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// Records which faction rules each of `nodes`, or each node of the board if none are given. It has to run after every
// change to the pieces of a node: until then, both the players and the rules see the old ruler.
class AssignNodeRulingFactions : public KavonAction {
 public:
  explicit AssignNodeRulingFactions(KavonMatch& match) : KavonAction(match) {}
  AssignNodeRulingFactions(std::vector<KavonBoardNode*> nodes, KavonMatch& match)
      : KavonAction(match), specificNodes(std::move(nodes)) {}

 private:
  Steps<ActionPtr> execute() override;

  std::optional<std::vector<KavonBoardNode*>> specificNodes;
};

// Like AssignNodeRulingFactions, but only for the nodes whose recorded ruler is no longer right. Does nothing if there
// are none.
Steps<ActionPtr> CorrectRulingFactions(KavonMatch* match);

}  // namespace game
