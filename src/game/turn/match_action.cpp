#include "game/turn/match_action.h"

#include "engine/actions/decorators.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/entities/kavon_playmat.h"

namespace game {

Steps<ActionPtr> MatchAction::execute() {
  if (match.scenarioAction) {
    co_yield WithContext(match.scenarioAction, *match.playmat);
    if (!isResume) co_yield Make<AssignNodeRulingFactions>(match);
  }
}

}  // namespace game
