#pragma once

#include <optional>
#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// Notes down who rules: on these nodes, or on the whole board. It follows whatever changes the pieces of a node; until
// then both the players and the rules see the old ruler.
class AssignNodeRulingFactions : public KavonAction {
 public:
  explicit AssignNodeRulingFactions(KavonMatch& match) : KavonAction(match) {}
  AssignNodeRulingFactions(std::vector<KavonBoardNode*> nodes, KavonMatch& match)
      : KavonAction(match), specificNodes(std::move(nodes)) {}

 private:
  Steps<ActionPtr> execute() override;

  std::optional<std::vector<KavonBoardNode*>> specificNodes;
};

// The same where the players were told of another ruler.
Steps<ActionPtr> CorrectRulingFactions(KavonMatch* match);

}  // namespace game
