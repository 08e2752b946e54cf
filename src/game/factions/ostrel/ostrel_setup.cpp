/*
 * Runs the set-up as a loop over a step number from 1 to 5, which is stored on the playmat and
 * read again after each step. Step 1 places the keep and the warriors, steps 2 to 4 place one
 * building each, and step 5 asks for confirmation. Placing pieces leaves notes on an undo node
 * about what was moved. The undo functions at the end read these notes, move the pieces back and
 * lower the step number, so that the loop asks the earlier question again.
 */
#include "game/factions/ostrel/ostrel_setup.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/pieces.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/place_pieces.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"
#include "game/turn/ability_loops.h"
#include "runtime/log.h"

namespace game {
namespace {

using PlayerSetupActionUtils::SetTurnOnPlaymat;

// The steps of this set-up. The current step is stored as the playmat's turn location.
constexpr int keepStep = 1;
// The building steps must stay consecutive and three in number, because startingBuilding() turns
// the step into an index by subtracting the first one.
constexpr int firstBuildingStep = 2;
constexpr int lastBuildingStep = 4;
constexpr int confirmationStep = 5;

// Placing the warriors and taking them back both wrap their moves in this sequence, so they share
// its name and tag.
SequenceHelper warriorsSequence(Match& match) {
  SequenceHelper sequence("SetupWarriors", match);
  sequence.Has(KavonAttributes::VFXTags, std::vector<std::string>{"Setup"});
  return sequence;
}

// ---- The keep and the warriors

bool comesWithWarriors(const KavonMatch& match) { return !match.matchInitData->options.contains("SkipOstrelWarriors"); }

int warriorsAtKeep(const KavonPlayerEntity& player) {
  // A garrison of 0 in the scenario rules means that the scenario sets none, and the faction's
  // usual number applies.
  if (const int garrison = player.match.matchInitData->scenarioRules.keepGarrison) return garrison;
  return player.faction == Factions::MechanicalOstrel ? 2 : 1;
}

// Places the starting warriors, and records them on the undo node, so that undoing doesn't remove others that a
// scenario has placed.
Steps<ActionPtr> garrison(KavonPlayerEntity* player, KavonBoardNode* keepClearing, UndoNode* undo) {
  const KavonBoard& board = *player->match.playmat->board;
  std::vector<EntityID> garrison;
  // The corner opposite the keep is left empty. A scenario may place the keep outside of the corners. In that case,
  // clearing 0 is left empty.
  const int* opposite = board.layout.oppositeCorners.Find(keepClearing->Index());
  const int leftEmpty = opposite ? *opposite : 0;
  for (KavonBoardNode* node : board.NodesCanPlacePiece(*player)) {
    if (!node->IsClearing() || node->Index() == leftEmpty) continue;
    // On a board with twelve clearings where the player can place everywhere, one is left empty
    // and ten get one warrior each. With one or two at the keep, that makes 11 or 12 warriors.
    for (int due = node == keepClearing ? warriorsAtKeep(*player) : 1; due > 0; --due) {
      // If the supply runs out, the remaining clearings stay without a warrior.
      if (player->warriorArea->Children().empty()) break;
      Entity& warrior = *player->warriorArea->Children().front();
      garrison.push_back(warrior.entityID);
      // The move has to take effect before the loop goes on, because the next warrior is again the
      // front one of the supply.
      co_yield Make<Move>(warrior, *node, player->match);
    }
  }
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, std::move(garrison));
}

Steps<ActionPtr> setStartingLocation(IOstrelPlayerProperties* ostrel, KavonBoardNode* clearing) {
  KavonPlayerEntity& player = ostrel->self();
  KavonMatch& match = player.match;
  // The undo entry comes first, since the log line and the list of warriors are both attached to
  // it.
  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::KeepUndoAction);
  co_yield AsSequence(Make<Move>(*ostrel->Keep(), *clearing, match), "Setup");
  co_yield AddGameLog(KavonGameLog("Log.Keep.Choice").WithFaction(player).WithSuit(*clearing).WithZoom(*clearing),
                      match, &undo);
  co_yield FireEvent("PostKeepPlaced", match);

  const SequenceHelper sequence = warriorsSequence(match);
  co_yield sequence.Start();
  // Without warriors, the sequence and the event after it still take place, but no list is written
  // to the undo node. OstrelUndoKeepAction() checks the same option for that reason.
  if (comesWithWarriors(match)) {
    co_yield Each(garrison(&player, clearing, &undo));
  }
  co_yield sequence.Stop();
  co_yield FireEvent("PostWarriorsPlaced", match);
}

// ---- The buildings

bool startsWithOneKind(const KavonMatch& match) {
  const auto& options = match.matchInitData->options;
  return options.contains("SawmillSetup") || options.contains("WorkshopSetup");
}

BuildingTypes startingBuilding(const KavonMatch& match, int checkpoint) {
  using enum BuildingTypes;
  // If both options are set, the sawmills win.
  if (startsWithOneKind(match)) return match.matchInitData->options.contains("SawmillSetup") ? Sawmill : Workshop;
  // For example, step 4 gives index 2, the recruiter. Any step outside of 2 to 4 makes at() throw.
  return std::array{Sawmill, Workshop, Recruiter}.at(checkpoint - firstBuildingStep);
}

// Returns the clearing with the keep, or the corner where the player is strongest if the keep isn't on the board.
KavonBoardNode* homeClearing(OstrelBryxPlayer& player) {
  if (KavonBoardNode* clearing = player.ClearingWithKeep()) return clearing;
  // A building counts as much as ten other pieces. A corner with a building and two warriors
  // scores 12 and beats one with five warriors.
  const auto strength = [&](const KavonBoardNode* node) {
    int score = 0;
    for (const Entity* piece : node->Children()) {
      if (Faction(*piece) == player.faction) score += PieceType(*piece) == PieceTypes::Building ? 10 : 1;
    }
    return score;
  };
  const std::vector<KavonBoardNode*> corners = OpenCorners(player);
  // If several corners are equally strong, the first one is taken.
  return corners.empty() ? nullptr : *std::ranges::max_element(corners, {}, strength);
}

// Lets the player place a building in the home clearing or next to it. The player may undo the previous step instead.
class OstrelPlaceStartingBuildings : public KavonAction {
 public:
  OstrelPlaceStartingBuildings(OstrelBryxPlayer& player, BuildingTypes type)
      : KavonAction(player.match), player(player), type(type) {}

  // Set once the placement has run, and null if the action ends early. placeBuilding() passes it
  // on, so that the guards are noted on the same node as the building.
  UndoNode* returnUndoNode = nullptr;

 private:
  Steps<ActionPtr> execute() override {
    KavonBoardNode* home = homeClearing(player);
    if (!home) {
      LogError("No good starting corner found for Ostrel player to place starting buildings near!");
      // Ending early leaves the step number as it is, so placeBuilding() goes on to the next step
      // and the set-up doesn't get stuck.
      co_return;
    }
    const std::string name = EnumUtil::ToString(type);
    Entity* building = IOstrelPlayerPropertiesUtils::EntityForBuildingType(player, type);
    std::vector<Entity*> choices = freeSlotsAround(*home);
    co_yield FireEvent("PreBuild" + name, match);

    match.playmat->undo->AddUndoToSelection(choices, &player);
    if (!building || choices.empty()) {
      LogError("The Ostrel player's starting {} can't be placed anywhere.", name);
      co_return;
    }
    auto pick = Make<SelectedFrom>(choices, match);
    pick->min = 1;
    pick->Ask(player, OstrelPrompts::StartingBuilding(type), TextVariables().WithObject("[which]", whichOne()));
    const auto place = Make<PlacePieceAtTarget>(*building, match);
    co_yield Targeting(place, pick);
    returnUndoNode = place->returnUndoNode;
    co_yield FireEvent("PostBuild" + name, match);
  }

  // Returns a number such as " (2/3)" for the question where to place the next building, if all three are of the same
  // type. Without it, all three questions would look the same, as if the answers had been ignored.
  std::string whichOne() const {
    // Counts the buildings that already stand, so the number is right again after an undo.
    const auto placed = std::ssize(player.GetActiveBuildings(type));
    return startsWithOneKind(match) ? fmt::format(" ({}/3)", placed + 1) : "";
  }

  std::vector<Entity*> freeSlotsAround(KavonBoardNode& home) const {
    std::vector<Entity*> clearings = {&home};
    std::ranges::copy(home.Neighbors(), std::back_inserter(clearings));
    // The home clearing gets no special treatment. Once it has no room, only its neighbors are
    // offered.
    std::erase_if(clearings, [&](const Entity* node) { return !match.playmat->CanBuildAt(*node, player); });
    return clearings;
  }

  OstrelBryxPlayer& player;
  BuildingTypes type;
};

// Returns to an earlier step of the set-up, because the match's own undo doesn't do that.
Steps<ActionPtr> returnToStep(OstrelBryxPlayer* player, int checkpoint) {
  // The step must be set before the game is saved, because a loaded game resumes at the stored
  // step.
  co_yield SetTurnOnPlaymat(player->match, checkpoint);
  player->SaveGame({.clearDisplayActions = true});
}

}  // namespace

OstrelBryxSetup::OstrelBryxSetup(OstrelBryxPlayer& player) : PlayerSetupAction(player.match), player(player) {}

int OstrelBryxSetup::checkpoint() const {
  // Without a stored step, the result is 0. That is below the first step, so execute() does
  // nothing.
  return match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
}

Steps<ActionPtr> OstrelBryxSetup::execute() {
  // A step can raise the number or, through an undo, lower it, so the loop can't simply count. It
  // ends when the number leaves the range from 1 to 5, or when the game is forced to end.
  for (int at = checkpoint(); at >= keepStep && at <= confirmationStep && !match.forceGameOver; at = checkpoint()) {
    for (const ActionPtr& step : at == keepStep           ? placeKeep()
                                 : at == confirmationStep ? confirm()
                                                          : placeBuilding(at)) {
      co_yield step;
    }
  }
}

Steps<ActionPtr> OstrelBryxSetup::placeKeep() {
  KavonBoardNode* clearing = nullptr;
  bool isChosen = false;
  const auto& tokens = player.tpMatchInitData->startingTokens;
  // A scenario can fix the place of the keep among the starting tokens. Then the player isn't
  // asked.
  if (const auto keep = std::ranges::find(tokens, TokenTypes::Keep, &StartingToken::tokenType); keep != tokens.end()) {
    clearing = match.playmat->board->GetEntityWithIndex(keep->zone);
  } else {
    std::vector<KavonBoardNode*> corners = OpenCorners(player);
    if (match.matchInitData->scenarioRules.keepAwayFromRivers)
      std::erase_if(corners, std::mem_fn(&KavonBoardNode::HasRiver));
    auto pick = Make<SelectedFrom>(corners, match);
    pick->min = 1;
    pick->kind = "OstrelKeepPlacement";
    pick->Ask(player, OstrelPrompts::Keep);
    co_yield pick;
    // If the choice fails, the keep stays off the board and the set-up still goes on.
    // homeClearing() then looks for the strongest corner instead.
    if (pick->succeeded) clearing = dynamic_cast<KavonBoardNode*>(pick->targets.front());
    isChosen = true;
  }
  if (clearing) co_yield SetStartingLocationForOstrel(player, *clearing);
  // A keep that the scenario has placed wasn't the player's choice, so its undo entry is dropped
  // and the first building can't be undone past it.
  if (!isChosen) co_yield ClearUndoStack(match);
  co_yield SetTurnOnPlaymat(match, firstBuildingStep);
  player.SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> OstrelBryxSetup::placeBuilding(int at) {
  const auto placement = Make<OstrelPlaceStartingBuildings>(player, startingBuilding(match, at));
  co_yield placement;
  // If the player chose to undo, the step number has already gone back and must not be
  // overwritten. For example, an undo at step 3 sets it to 2. Without this test, it would jump to
  // 4, and a building would be missing.
  if (checkpoint() == at) {
    co_yield SetTurnOnPlaymat(match, at + 1);
    if (at == lastBuildingStep && match.matchInitData->scenarioRules.sawmillsGuarded) {
      co_yield Each(guardSawmills(placement->returnUndoNode));
    }
  }
  player.SaveGame({.clearDisplayActions = true});
}

// Places one warrior in each clearing with a sawmill. They are undone together with the last building.
Steps<ActionPtr> OstrelBryxSetup::guardSawmills(UndoNode* undoNode) {
  std::vector<EntityID> guards;
  // A clearing with two sawmills appears once here, so it gets a single guard.
  for (KavonBoardNode* clearing : DistinctBy(ClearingsWith(BuildingTypes::Sawmill, player), std::identity())) {
    if (player.warriorArea->Children().empty()) break;
    Entity& warrior = *player.warriorArea->Children().front();
    guards.push_back(warrior.entityID);
    co_yield Make<Move>(warrior, *clearing, match);
  }
  // OstrelSetupBuildingUndo() reads this list. If no building was placed, there is no node to
  // write it to.
  if (undoNode) co_yield undoNode->ChangeAttribute(KavonAttributes::ChosenTargets, std::move(guards));
}

Steps<ActionPtr> OstrelBryxSetup::confirm() {
  // Without a question to ask, the set-up is confirmed at once.
  if (const auto pick = LastChanceToUndo(player, "kavon.varne.undo.ostrelBryxSetupUndo")) {
    pick->kind = "BasicEntityList";
    co_yield pick;
  }
  // The player has undone a step, so control returns to the loop in execute(), which repeats that
  // step.
  if (checkpoint() != confirmationStep) co_return;
  // From here on, the set-up is final, so its undo entries are removed before the next player
  // begins.
  co_yield ClearUndoStack(match);
  co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(player);
}

ActionPtr SetStartingLocationForOstrel(IOstrelPlayerProperties& player, KavonBoardNode& clearing) {
  // The lambda isn't a coroutine itself. It calls one that keeps its own copies of the two
  // pointers, so the steps don't depend on the lambda's captures. The player and the clearing must
  // outlive the action.
  return Targeting(AsAction([&player, &clearing] { return setStartingLocation(&player, &clearing); }, clearing.match),
                   clearing);
}

Steps<ActionPtr> OstrelUndoKeepAction(UndoNode* node) {
  OstrelBryxPlayer& player = OstrelOf(*node);
  KavonMatch& match = player.match;
  const SequenceHelper sequence = warriorsSequence(match);
  co_yield sequence.Start();
  // Older saved games don't record which warriors were placed.
  const bool areNamed = node->HasAttribute(KavonAttributes::ChosenTargets) || !comesWithWarriors(match);
  // A node without a list means all of the player's warriors go back, but only if the set-up
  // placed some. In a match without starting warriors, that would take away those of the scenario.
  co_yield MoveAll(areNamed ? Noted(*node, KavonAttributes::ChosenTargets)
                            : player.GetActivePieces(PieceTypes::Warrior, player.faction),
                   *player.warriorArea);
  co_yield Make<Move>(*player.Keep(), *player.tokensArea, match);
  co_yield MoveCameraTo(*match.playmat->board, {.recordPosition = true});
  co_yield sequence.Stop();
  co_yield Each(returnToStep(&player, keepStep));
}

Steps<ActionPtr> OstrelSetupBuildingUndo(UndoNode* node) {
  OstrelBryxPlayer& player = OstrelOf(*node);
  KavonMatch& match = player.match;
  if (Entity* building = Noted(*node, KavonAttributes::ChosenEntity)) {
    // The building returns to its own track, where it can be chosen again for the repeated step.
    co_yield Make<Move>(*building, player.GetBuildingHome(*building), match);
  }
  // Only the last building can have guards on its node. For the others, there are no warriors to
  // move.
  co_yield MoveAll(Noted(*node, KavonAttributes::ChosenTargets), *player.warriorArea);
  // Unlike the keep, a building can belong to any of three steps, so the step to return to is read
  // from the node.
  const int checkpoint = node->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
  co_yield Each(returnToStep(&player, checkpoint));
}

}  // namespace game
