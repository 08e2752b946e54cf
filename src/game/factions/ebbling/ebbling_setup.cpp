/*
 * Runs the trading player's setup in three steps: placing warriors on the river, setting prices
 * and confirming. The current step is kept on the playmat, and execute() reads it again after each
 * step, so both a resumed match and an undo can change what runs next. While warriors are being
 * placed, the player's attributes hold the number still to place and the clearings used so far.
 * When that step ends, the list of clearings moves to the last undo node, from which
 * UndoEbblingSetupWarriors() can restore it.
 */
#include "game/factions/ebbling/ebbling_setup.h"

#include <algorithm>
#include <functional>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/factions/ebbling/prices.h"
#include "game/factions/pieces.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/place_pieces.h"
#include "game/turn/ability_loops.h"

namespace game {
namespace {

constexpr int warriorsOnTheRiver = 4;

// Returns how many starting warriors the player still has to place. The player's ChosenTargets lists the clearings of
// the warriors that are already placed.
int warriorsToPlace(const EbblingCompanyPlayer& player) {
  // Until the first placement the attribute may be missing, which means that all four warriors are
  // still to be placed.
  return player.GetAttributeValue(KavonAttributes::RemainingActions, warriorsOnTheRiver);
}

}  // namespace

EbblingCompanySetup::EbblingCompanySetup(EbblingCompanyPlayer& player)
    : PlayerSetupAction(player.match), player(player) {}

int EbblingCompanySetup::checkpoint() const {
  return match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
}

Steps<ActionPtr> EbblingCompanySetup::GoTo(EbblingCompanyPlayer* player, int step) {
  co_yield PlayerSetupActionUtils::SetTurnOnPlaymat(player->match, step);
  player->SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> EbblingCompanySetup::execute() {
  // Anything before the price step starts or continues the placement. A match that is already at
  // prices or confirmation keeps its step.
  if (checkpoint() < PricesStep) {
    co_yield Each(GoTo(&player, WarriorsStep));
  }
  // The steps set the checkpoint themselves, so it is read again after each one. If the last
  // placement is undone during the price step, the checkpoint goes back to WarriorsStep, and the
  // next round places warriors again.
  for (int at = checkpoint(); at <= ConfirmationStep && !match.forceGameOver; at = checkpoint()) {
    co_yield Each(at == WarriorsStep ? placeWarriors() : at == PricesStep ? setPrices() : confirm());
  }
}

Steps<ActionPtr> EbblingCompanySetup::placeWarriors() {
  co_yield FireEvent("PreInitialEbblingWarriors", match);
  // placeWarrior() takes the first warrior of the supply without a check, so the supply must not
  // be empty. The step also ends early if no river clearing can take a warrior, because the player
  // must choose something.
  while (warriorsToPlace(player) > 0 && !player.warriorArea->Children().empty() && !player.RiverClearings().empty()) {
    if (match.forceGameOver) co_return;
    co_yield Each(placeWarrior());
  }
  co_yield Each(tellPlacements());
  co_yield FireEvent("PostInitialEbblingWarriors", match);

  // Records the clearings of all placed warriors on the undo node of the last one, because undoing its placement needs
  // this list.
  if (UndoNode* latest = GetLatestUndoNode(match)) {
    co_yield latest->ChangeAttribute(KavonAttributes::ChosenTargets,
                                     player.GetAttributeValue(KavonAttributes::ChosenTargets, {}));
  }
  // The list is cleared only after it has been logged and copied to the undo node, because both
  // steps read it from the player.
  co_yield ChangeAttribute(player, KavonAttributes::ChosenTargets, std::vector<EntityID>());
  co_yield Each(GoTo(&player, PricesStep));
}

// Asks the player where to place the next warrior, and places it. The player may undo the previous placement instead.
Steps<ActionPtr> EbblingCompanySetup::placeWarrior() {
  const std::vector<KavonBoardNode*> clearings = player.RiverClearings();
  Pieces choices(clearings.begin(), clearings.end());
  // The undo ability becomes one more choice beside the clearings, so the answer to this question
  // isn't always a clearing.
  match.playmat->undo->AddUndoToSelection(choices, &player);
  const auto pick = Make<SelectedFrom>(choices, match);
  pick->min = 1;
  pick->Ask(player, EbblingPrompts::StartingWarrior);
  const auto place = Make<PlacePieceAtTarget>(*player.warriorArea->Children().front(), match);
  co_yield Targeting(place, pick);
  // Without a clearing no warrior was placed, for example because the player chose undo. The
  // counts must then stay as they are, and the loop in placeWarriors() asks again.
  if (!place->returnClearing) co_return;

  co_yield Make<AssignNodeRulingFactions>(std::vector{place->returnClearing}, match);
  std::vector<EntityID> placed = player.GetAttributeValue(KavonAttributes::ChosenTargets, {});
  placed.push_back(place->returnClearing->entityID);
  co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, warriorsToPlace(player) - 1);
  co_yield ChangeAttribute(player, KavonAttributes::ChosenTargets, std::move(placed));
  // The save comes after both changes, so that the number of warriors to place and the list of
  // clearings agree in a resumed match.
  player.SaveGame({.clearDisplayActions = true});
}

// Logs one line for each clearing. If the player undoes the last placement, all of these lines are removed.
Steps<ActionPtr> EbblingCompanySetup::tellPlacements() {
  const Pieces placed = Noted(player, KavonAttributes::ChosenTargets);
  // A clearing appears in the list once for each warrior placed there. The list A, B, A, C gives
  // three lines, with the amounts 2, 1 and 1.
  for (const Entity* clearing : DistinctBy(placed, std::identity())) {
    KavonGameLog line("log.ebbling.setup");
    line.WithFaction(player).WithSuit(*clearing).WithAmt(static_cast<int>(std::ranges::count(placed, clearing)));
    co_yield AddGameLog(line.WithZoom(*clearing), match, GetLatestUndoNode(match));
  }
}

Steps<ActionPtr> EbblingCompanySetup::setPrices() {
  if (player.SellsServices()) {
    co_yield FireEvent("PreSetInitialEbblingPrices", match);
    co_yield Each(SetEbblingPrices(&player, /*logAllPrices=*/true));
    co_yield FireEvent("PostSetInitialEbblingPrices", match);
  }
  // An undo during the price step may have moved the checkpoint back. Going on to the confirmation
  // would then skip the placement that was just reopened.
  if (checkpoint() != PricesStep) co_return;
  co_yield Each(GoTo(&player, ConfirmationStep));
}

Steps<ActionPtr> EbblingCompanySetup::confirm() {
  if (const auto pick = LastChanceToUndo(player, "kavon.varne.undo.ebblingCompanySetupUndo")) {
    pick->kind = "BasicEntityList";
    co_yield pick;
  }
  // If the player chose to undo, the checkpoint has changed, and execute() has to run that step
  // instead. Only a confirmed setup clears the undo stack and passes on to the next player.
  if (checkpoint() != ConfirmationStep) co_return;
  co_yield ClearUndoStack(match);
  co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(player);
}

Steps<ActionPtr> UndoEbblingSetupWarriors(UndoNode* node) {
  EbblingCompanyPlayer& player = TraderOf(*node);
  auto& clearing = dynamic_cast<KavonBoardNode&>(*Noted(*node, KavonAttributes::ChosenEntity));
  co_yield RecallWarriors(player, clearing);
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, player.match);
  // Raises the number of warriors to place by 1. After the fourth placement it goes from 0 to 1,
  // so the loop in placeWarriors() asks once more.
  co_yield Make<ModifyAttribute>(player, KavonAttributes::RemainingActions, 1);

  // During the placement the list is still on the player. After it, the player's list is empty and
  // the node of the last placement has the full one. If that is A, B, A, C, removing the last
  // entry leaves A, B, A for the player.
  std::vector<EntityID> placed = node->GetAttributeValue(KavonAttributes::ChosenTargets,
                                                         player.GetAttributeValue(KavonAttributes::ChosenTargets, {}));
  if (!placed.empty()) placed.pop_back();
  co_yield ChangeAttribute(player, KavonAttributes::ChosenTargets, std::move(placed));
  co_yield Each(EbblingCompanySetup::GoTo(&player, EbblingCompanySetup::WarriorsStep));
}

}  // namespace game
