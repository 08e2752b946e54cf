/*
 * Brings the recorded ruler of board nodes in line with the pieces on them. CorrectRulingFactions
 * finds the nodes that are out of date and passes just those to AssignNodeRulingFactions, which
 * stores the rulers.
 */
#include "game/board/assign_node_ruling_factions.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/events.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"

namespace game {

Steps<ActionPtr> AssignNodeRulingFactions::execute() {
  for (KavonBoardNode* node : specificNodes ? *specificNodes : match.playmat->board->nodes) {
    // Has to come first, or the ruler could be worked out from counts made before the pieces
    // changed.
    node->InvalidateCachedFactionCounts();
    co_yield ChangeAttribute(*node, KavonAttributes::RulingFaction, node->GetRulingFaction());
  }
  // Fired once, after the last node, so listeners see all the new rulers together.
  co_yield FireEvent("NodeRulingFactionsAssigned", match);
}

Steps<ActionPtr> CorrectRulingFactions(KavonMatch* match) {
  // A copy, so that erasing from it leaves the board's own list intact.
  std::vector<KavonBoardNode*> stale = match->playmat->board->nodes;
  std::erase_if(stale, [](KavonBoardNode* node) {
    node->InvalidateCachedFactionCounts();
    return node->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid) == node->GetRulingFaction();
  });
  if (!stale.empty()) co_yield Make<AssignNodeRulingFactions>(std::move(stale), *match);
}

}  // namespace game
