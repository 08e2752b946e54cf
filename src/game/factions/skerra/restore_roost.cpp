/*
 * Brings a faction without roosts back onto the board. RestoreSkerra gets the candidate clearings
 * from `emptiestSites`: it does nothing if there are none, places at once if there is one, and
 * asks if there are several. PerformRestoreSkerra then moves the pieces, but first it either opens
 * an undo entry or clears the undo stack.
 */
#include "game/factions/skerra/restore_roost.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/extremes.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

constexpr int warriorsOfNewRoost = 3;

// Returns the clearings with the fewest warriors among those where the player can build, in a random order.
std::vector<KavonBoardNode*> emptiestSites(const KavonPlayerEntity& player) {
  const KavonPlaymat& playmat = *player.match.playmat;
  std::vector<KavonBoardNode*> sites = playmat.board->NodesCanPlacePiece(player);
  std::erase_if(sites, [&](KavonBoardNode* node) { return !playmat.CanBuildAt(*node, player); });
  Shuffle(sites);
  // Only the piece type is tested, so warriors count whatever their faction. Ties are kept: with
  // 2, 0 and 0 warriors, both clearings without warriors are returned.
  return AllMinBy(sites, OrderingOn([](KavonBoardNode* site) {
                    return std::ranges::count_if(
                        site->Children(), [](Entity* piece) { return PieceType(*piece) == PieceTypes::Warrior; });
                  }));
}

}  // namespace

Steps<ActionPtr> RestoreSkerra::execute() {
  co_yield FirstTimeHint(FirstTimeHints::NoRoosts, player);
  const std::vector<KavonBoardNode*> sites = emptiestSites(player);
  if (sites.empty()) co_return;
  if (sites.size() == 1) {
    co_yield Make<PerformRestoreSkerra>(player, *sites.front(), /*picked=*/false, warriorsOfNewRoost);
    co_return;
  }

  std::vector<Entity*> choices(sites.begin(), sites.end());
  UndoAbility* undo = match.playmat->undo;
  // Undo is offered among the clearings, so the picked entity has to be told apart below: a
  // clearing leads to the placement, the undo ability to RunUndoAbility.
  undo->AddUndoToSelection(choices, &player);
  auto pick = Make<SelectedFrom>(choices, match);
  pick->Ask(player, SkerraPrompts::RestoreChoice);
  co_yield pick;
  Entity* chosen = pick->succeeded ? pick->targets.front() : nullptr;
  if (auto* site = dynamic_cast<KavonBoardNode*>(chosen)) {
    co_yield Make<PerformRestoreSkerra>(player, *site, /*picked=*/true, warriorsOfNewRoost);
  } else if (chosen == undo) {
    co_yield RunUndoAbility(*undo, *pick->context);
  }
  player.SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> PerformRestoreSkerra::execute() {
  KavonPlayerEntity& player = skerra.self();
  // Without a roost in the supply no warriors are placed either, and the undo stack stays as it
  // was.
  if (skerra.Roosts().Children().empty()) co_return;
  Entity& roost = *skerra.Roosts().Children().front();
  // Chosen before the undo entry is filled, so that the IDs noted there belong to the same
  // warriors that MoveAll moves later.
  const Pieces warriors = FirstOf(player.warriorArea->Children(), numWarriors);

  UndoNode* undoNode = nullptr;
  if (picked && !player.IsAI()) {
    const auto [undo, add] = match.CreateNewUndoEntry(player);
    // `undo` is a reference to the node and not a local copy, so the pointer can still be used for
    // the log line after this block. In the other branch it stays null.
    undoNode = &undo;
    co_yield add;
    co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::SkerraRestoreRoost);
    co_yield undo.ChangeAttribute(KavonAttributes::PossibleAvailableSelections, std::vector{roost.entityID});
    co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(warriors));
  } else {
    co_yield ClearUndoStack(match);
  }

  const SequenceHelper sequence("SkerraRestore", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(clearing);
  co_yield Make<Move>(roost, clearing, match);
  co_yield MoveAll(warriors, clearing);
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("Log.Special.Birdsong.Roost").WithFaction(player).WithSuit(clearing), match,
                      undoNode);
}

}  // namespace game
