/*
 * Sets up the cult in three steps, a corner, the first outcast and a confirmation, by looping over
 * a step number that is stored on the playmat. The loop reads this number afresh in each round and
 * runs the matching step. A step that succeeds writes the next number, and one that fails returns
 * without writing, so it is asked again. Undoing the corner takes the pieces off the board and
 * writes the old number back, which leads the loop to the first question again.
 */
#include "game/factions/vessa/vessa_setup.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_properties.h"
#include "game/factions/pieces.h"
#include "game/factions/vessa/outcast.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"
#include "game/turn/ability_loops.h"

namespace game {
namespace {

// The steps of the cult's set-up. The playmat's attribute PlayerTurnLocation holds the current one.
constexpr int cornerStep = 50;
// The order of these numbers matters, because execute() compares them: below this one the corner
// is still open, and above confirmStep the loop ends.
constexpr int outcastStep = 51;
constexpr int confirmStep = 52;

}  // namespace

VessaCultSetup::VessaCultSetup(VessaCultPlayer& player) : PlayerSetupAction(player.match), player(player) {}

int VessaCultSetup::step() const { return match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0); }

// Changes the step before saving, so that a loaded game continues with the next step instead of
// repeating the finished one.
Steps<ActionPtr> VessaCultSetup::goOnTo(int next) {
  co_yield PlayerSetupActionUtils::SetTurnOnPlaymat(match, next);
  player.SaveGame({.clearDisplayActions = true});
}

// Runs the step that the playmat's PlayerTurnLocation names. A finished step moves this attribute on, and undoing a
// step moves it back. After an invalid answer it stays, and the step is repeated.
Steps<ActionPtr> VessaCultSetup::execute() {
  // A new set-up has a lower number, such as the default 0, and is brought to 50 here. One that is
  // resumed at 51 or 52 keeps its place.
  if (step() < outcastStep) {
    co_yield Each(goOnTo(cornerStep));
  }
  while (step() <= confirmStep && !match.forceGameOver) {
    co_yield Each(step() == cornerStep ? chooseCorner() : step() == outcastStep ? chooseOutcast() : confirm());
  }
}

// Returns the corners opposite the keep and opposite the first roost.
std::vector<int> VessaCultSetup::cornersOppositeOthers() const {
  std::vector<int> corners;
  const auto addOpposite = [&](const KavonBoardNode* home) {
    // Adds one entry for the home even if no opposite corner is found, and the entry is then 0.
    // chooseCorner() goes by the number of entries.
    const int* opposite = match.playmat->board->layout.oppositeCorners.Find(home ? home->Index() : 0);
    corners.push_back(opposite ? *opposite : 0);
  };
  if (auto* ostrel = match.GetPlayerOfType<IOstrelPlayerProperties>()) addOpposite(ostrel->ClearingWithKeep());
  if (const auto roosts = ClearingsWith(BuildingTypes::Roost, player); !roosts.empty()) addOpposite(roosts.front());
  return corners;
}

// If only one other faction has a keep or a roost, the cult starts in the opposite corner. Otherwise the player chooses
// one of the corners that are left.
Steps<ActionPtr> VessaCultSetup::chooseCorner() {
  const std::vector<int> opposite = cornersOppositeOthers();
  std::vector<KavonBoardNode*> corners;
  if (opposite.size() != 1) corners = OpenCorners(player);
  // If the keep and the first roost are in corners opposite each other, the two entries are these
  // corners themselves, so the cult can't choose either.
  std::erase_if(corners, [&](const KavonBoardNode* corner) { return std::ranges::count(opposite, corner->Index()); });
  if (corners.empty()) {
    // The player had no choice here, so there is no undo entry, and settleIn() gets nullptr.
    co_yield Each(settleIn(match.playmat->board->GetEntityWithIndex(opposite.empty() ? 0 : opposite.front()), nullptr));
    co_return;
  }

  const auto pick = Make<SelectedFrom>(corners, match);
  pick->Ask(player, VessaPrompts::ChooseStarting);
  co_yield pick;
  // The step is still 50, so returning here makes execute() ask again.
  if (!pick->succeeded || std::ranges::count(corners, pick->targets.front()) == 0) co_return;
  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::VessaCultSetStartingLocation);
  // UndoSetStartingLocationForCult() reads this number from the node to know which step to return
  // to.
  co_yield undo.ChangeAttribute(KavonAttributes::PlayerTurnLocation, cornerStep);
  co_yield Each(settleIn(static_cast<KavonBoardNode*>(pick->targets.front()), &undo));
}

Steps<ActionPtr> VessaCultSetup::settleIn(KavonBoardNode* corner, UndoNode* undo) {
  co_yield AddGameLog(KavonGameLog("log.cult.setup.garden").WithFaction(player).WithSuit(*corner).WithZoom(*corner),
                      match, undo);
  // A scenario may have placed all gardens of that suit.
  if (Entity* garden = player.NextGardenForSuit(Suit(*corner))) co_yield Make<Move>(*garden, *corner, match);

  const SequenceHelper sequence("Setup", match);
  co_yield sequence.Start();
  co_yield MoveAll(FirstOf(player.warriorArea->Children(), player.tpMatchInitData->cultStartingWarriors), *corner);
  co_yield FireEvent("PostSetupGardenCultWarriors", match);
  for (KavonBoardNode* neighbor : corner->Neighbors()) {
    // Takes a warrior from the supply, not a card. With 6 starting warriors and three clearings
    // next to the corner, 9 warriors leave the supply in all, if it holds that many.
    if (neighbor->IsClearing()) co_yield Make<DrawCard>(*player.warriorArea, *neighbor, match);
  }
  co_yield FireEvent("PostSetupAdjacentCultWarriors", match);
  co_yield sequence.Stop();
  // Comes after the last piece is placed, because goOnTo() also saves the game.
  co_yield Each(goOnTo(outcastStep));
}

Steps<ActionPtr> VessaCultSetup::chooseOutcast() {
  if (player.NotDisabled("SetInitialOutcast")) {
    const auto pick = player.ChooseOutcastPrompt();
    const auto choice = Make<SetInitialOutcast>(player, !match.matchInitData->scenarioRules.lessonSendsState);
    co_yield Targeting(choice, pick);
    // Returning keeps the current step. Going on regardless would overwrite a step that an undo
    // has just set back to 50.
    if (!pick->succeeded || !choice->succeeded) co_return;
  }
  co_yield Each(goOnTo(confirmStep));
}

Steps<ActionPtr> VessaCultSetup::confirm() {
  if (const auto lastChance = LastChanceToUndo(player, VessaPrompts::SetupUndo)) {
    lastChance->kind = "BasicEntityList";
    co_yield lastChance;
  }
  // The player may have undone a step while the question was open. The number is then no longer
  // 52, and execute() must run the restored step before the undo stack is cleared and the next
  // player's set-up begins.
  if (step() != confirmStep || match.forceGameOver) co_return;
  co_yield ClearUndoStack(match);
  co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(player);
}

// The node doesn't list the pieces that were placed, so this removes the cult's active buildings
// and warriors altogether. The step is restored after that, and the save comes last, so it holds
// the emptied board together with the matching step.
Steps<ActionPtr> UndoSetStartingLocationForCult(UndoNode* node) {
  VessaCultPlayer& cult = CultOf(*node);
  KavonMatch& match = cult.match;
  SequenceHelper sequence("SetupWarriors", match);
  sequence.Has(KavonAttributes::VFXTags, {"Setup"});
  co_yield sequence.Start();
  for (const PieceTypes type : {PieceTypes::Building, PieceTypes::Warrior}) {
    for (Entity* piece : cult.GetActivePieces(type, cult.faction)) {
      co_yield Make<Move>(*piece, cult.GetRemoveDestination(*piece, cult), match);
    }
  }
  co_yield MoveCameraTo(*match.playmat->board, {.recordPosition = true});
  co_yield sequence.Stop();

  co_yield PlayerSetupActionUtils::SetTurnOnPlaymat(match,
                                                    node->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0));
  cult.SaveGame({.clearDisplayActions = true});
}

}  // namespace game
