/*
 * Wraps changes to a match as actions for scenario scripts. Where a change depends on the board,
 * the supply or the points, the lookups stand inside a lambda that is handed to AsAction(), so
 * they happen when that lambda runs. It captures the match by reference, so the match must outlive
 * the action.
 */
#include "game/scenarios/scenario_actions.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

namespace game {
namespace {

bool isClaimed(const KavonBoardNode* corner) {
  return corner->HasKeep() || std::ranges::any_of(corner->Children(), [](const Entity* piece) {
           return BuildingType(*piece) == BuildingTypes::Roost;
         });
}

KavonBoardNode* anyUnclaimedCorner(const KavonBoard& board) {
  std::vector<KavonBoardNode*> corners;
  for (const auto& [corner, opposite] : board.layout.oppositeCorners)
    corners.push_back(board.GetEntityWithIndex(corner));
  // Shuffling makes the first unclaimed corner a random one. If all are claimed, the null makes
  // CreateBaseAndWarriorInUnclaimed() place nothing, not even the officer.
  Shuffle(corners);
  const auto found = std::ranges::find_if_not(corners, isClaimed);
  return found == corners.end() ? nullptr : *found;
}

}  // namespace

ActionPtr CreateBaseAndWarriorInUnclaimed(KavonMatch& match) {
  const auto steps = [&match]() -> Steps<ActionPtr> {
    KavonPlayerEntity* alliance = match.GetPlayerForFaction(Factions::FenlowAlliance);
    KavonBoardNode* corner = anyUnclaimedCorner(*match.playmat->board);
    if (!alliance || !corner) co_return;

    // A copy, so the second warrior keeps its index after the first has left the supply. A single
    // warrior goes to the corner, and no officer is added.
    const std::vector<Entity*> warriors = alliance->warriorArea->Children();
    if (!warriors.empty()) co_yield Make<Move>(*warriors[0], *corner, match);
    if (warriors.size() > 1) co_yield Make<Move>(*warriors[1], *alliance->GetChild(EntityNames::OfficerPile), match);
    if (Entity* base = alliance->GetBuildingForBoardNode(BuildingTypes::Base, *corner)) {
      co_yield Make<Move>(*base, *corner, match);
    }
    // Comes last, so that the rulers are determined with the new pieces in place.
    co_yield Make<AssignNodeRulingFactions>(std::vector{corner}, match);
  };
  return AsAction(steps, match);
}

ActionPtr MarkScenarioTasksCompleted(KavonMatch& match) {
  return ChangeAttribute(*match.playmat, KavonAttributes::CompletedScenarioTasks, true);
}

ActionPtr MarkHighScorerAsWinner(KavonMatch& match, Factions invalidFaction) {
  const auto steps = [&match, invalidFaction]() -> Steps<ActionPtr> {
    const KavonPlayerEntity* best = nullptr;
    for (const KavonPlayerEntity* player : match.players) {
      // The strict comparison keeps the earlier player on a tie: with 12, 20 and 20 points, the
      // second player stays the best.
      if (player->faction != invalidFaction && (!best || VictoryPoints(*player) > VictoryPoints(*best))) best = player;
    }
    if (best) co_yield ChangeAttribute(*match.playmat, KavonAttributes::Winner, best->accountID);
  };
  return AsAction(steps, match);
}

}  // namespace game
