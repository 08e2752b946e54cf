/*
 * Moves pieces between two places of the board, whether a player chooses the move, other code
 * fixes it, or an undo reverses it. MovePieces asks for ally, destination and number, records the
 * answers in the playmat's MoveInfo, and hands the result to MoveXPiecesToTarget, which moves the
 * pieces and writes or collects the log lines. AutoMovePieces() and TakeBackMove() fill MoveInfo
 * themselves. The order matters: MoveInfo must be set before MoveXPiecesToTarget runs, because
 * that reads the ally from it, and the ruling factions can be assigned only after the pieces have
 * moved.
 */
#include "game/rules/move_pieces.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/undo/undo_node.h"
#include "foundation/messages/selection_answers.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/prompts.h"
#include "game/match/scenario_scripts.h"
#include "game/pickers/game_pickers.h"
#include "game/records/hints.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

// The value of CurrentTurnLocation() while a wanderer slips, which is a free move in birdsong. After a slip, the event
// PostMove isn't fired.
constexpr int slipCheckpoint = 20;

// Clears the playmat's MoveInfo, which is empty between moves.
ActionPtr forgetMove(KavonMatch& match) { return match.SetMoveInfo(Make<MoveInfo>()); }

// Compares only the type of the piece, not its owner, so callers must test the faction themselves.
bool canMove(const Entity& piece, KavonPlayerEntity& player) {
  return std::ranges::count(player.GetValidMovePieces(), PieceType(piece)) > 0;
}

// Shows the path to everybody but the player, who has chosen it.
ActionPtr showPath(const KavonBoardNode& from, const KavonBoardNode& to, KavonPlayerEntity& player) {
  return MoveCameraTo(*player.match.playmat->board,
                      {.flavor = fmt::format("Path{}To{}", from.Index(), to.Index()), .suppressForPlayer = &player});
}

}  // namespace

// ---- A move that a player chooses

Steps<ActionPtr> MovePieces::execute() {
  context->target = source;  // for the reactions to the events that are fired here
  // Both are set anew on each run, because WasUndoableMove() reads them afterwards. It must
  // therefore not be called before this has run.
  player = match.CurrentPlayer();
  succeeded = false;

  // The source may be a warrior, and then the move starts from the place that contains it. If that
  // isn't a node of the board, the cast gives null, nothing is asked, and the move counts as
  // failed.
  Entity* place = PieceType(source) == PieceTypes::Warrior ? source.Parent() : &source;
  if (auto* from = dynamic_cast<KavonBoardNode*>(place)) {
    co_yield Each(settle(from));
  }
  // settle() records the starting place before it asks for the destination, so a move that ends
  // there leaves a MoveInfo that must be cleared.
  if (!succeeded) {
    co_yield forgetMove(match);
    co_return;
  }
  // Runs after the last question, but before any piece has moved.
  if (successAction) co_yield successAction;

  KavonBoardNode& from = *successfulMoveInfo.GetNode(match);
  KavonBoardNode& to = *successfulMoveInfo.GetDestination(match);
  co_yield showPath(from, to, *player);
  auto move = Make<MoveXPiecesToTarget>(successfulMoveInfo.numberToMove, from, to, match);
  move->returnLogInfo = returnLogInfo;
  co_yield move;
  returnedGameLogs = move->returnedGameLogs;
  // The move took pieces from one of these nodes and brought them to the other, so only these two
  // are passed on.
  co_yield Make<AssignNodeRulingFactions>(std::vector{&from, &to}, match);
  co_yield forgetMove(match);

  // MoveInfo has been cleared by now, so reactions to this event don't find the move there.
  if (player->CurrentTurnLocation() != slipCheckpoint) co_yield FireEvent("PostMove", match);
  if (const auto& afterMove = GetScenarioScript(match.matchInitData->scenarioName).afterMove) {
    co_yield Each(afterMove(this));
  }
}

// Asks the player for each part of the move, and records the answers in the playmat's MoveInfo.
Steps<ActionPtr> MovePieces::settle(KavonBoardNode* from) {
  auto move = Make<MoveInfo>();
  move->nodeToMoveFrom = from->entityID;
  co_yield match.SetMoveInfo(move);

  // An ally can't come along into a forest, so the question is left out if the destination is
  // already fixed and isn't a clearing.
  if (!preselectedDestination || preselectedDestination->IsClearing()) {
    co_yield Each(chooseAlly(from));
  }
  co_yield Each(chooseDestination(from));
  // Without a destination, `succeeded` keeps the value false from execute().
  if (!match.GetMoveInfo()->nodeToMoveTo) co_return;
  co_yield Each(chooseNumber(from));

  successfulMoveInfo = *match.GetMoveInfo();
  succeeded = successfulMoveInfo.numberToMove > 0;
}

// Must run before chooseDestination(), because the choice of an ally limits the destinations.
// Several warriors of one ally may be offered; picking any of them means the same, since only
// their owner is recorded.
Steps<ActionPtr> MovePieces::chooseAlly(KavonBoardNode* from) {
  std::vector<Entity*> allies;
  for (Entity* piece : from->Children()) {
    if (PieceType(*piece) == PieceTypes::Warrior && piece->owningPlayer && player->IsAlliedWith(Faction(*piece))) {
      allies.push_back(piece);
    }
  }
  if (allies.empty()) co_return;

  auto pick = Make<SelectedFrom>(allies, match);
  pick->Ask(*player, "kavon.varne.actions.MovePieces.WendrikChooseAlly");
  // The player may skip this question and then moves alone.
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player->entityID, PhaseButtonTypes::Skip}});
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::Skip);
  co_yield pick;
  // Tests the answer against the list before the owner is dereferenced, because only the warriors
  // in `allies` are known to have one.
  if (!pick->succeeded || std::ranges::count(allies, pick->targets.front()) == 0) co_return;
  const auto move = match.GetMoveInfo();
  move->alliedPlayer = pick->targets.front()->owningPlayer->accountID;
  co_yield match.SetMoveInfo(move);
}

Steps<ActionPtr> MovePieces::chooseDestination(KavonBoardNode* from) {
  const auto move = match.GetMoveInfo();
  KavonBoardNode* destination = preselectedDestination;
  // A preselected destination is used as it is, without a look at GetNodesToMoveTo(), so whoever
  // sets it must choose a valid one.
  if (!destination) {
    auto nodes = AsEntities<KavonBoardNode>(player->GetNodesToMoveTo(*from, bonusBoots), match);
    if (move->alliedPlayer) std::erase_if(nodes, [](KavonBoardNode* node) { return node->IsForest(); });

    auto pick = Make<SelectedFrom>(nodes, match);
    pick->Ask(*player, Prompts::Destination);
    pick->kind = "ChooseClearingToMoveTo";
    pick->forced = false;
    pick->source = from->entityID;
    pick->hintTargetMap = player->GetMoveTargetHighlightsOld(nodes, bonusBoots);
    pick->targetInfoAttributes = KavonHintUtils::HintAttributesFrom(player->GetMoveTargetHighlights(nodes, bonusBoots));
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton,
              {{player->entityID, showSkip ? PhaseButtonTypes::Skip : PhaseButtonTypes::Cancel}});
    co_yield pick;
    if (!pick->succeeded) co_return;
    // Looking up the answer in the list yields the node with its own type, without a cast, and
    // treats an answer from outside the list as no choice.
    const auto chosen = std::ranges::find(nodes, pick->targets.front());
    if (chosen == nodes.end()) co_return;
    destination = *chosen;
  }
  move->nodeToMoveTo = destination->entityID;
  co_yield match.SetMoveInfo(move);
}

Steps<ActionPtr> MovePieces::chooseNumber(KavonBoardNode* from) {
  // With one movable piece or none there is nothing to choose, so neither the event nor the
  // question comes up.
  const int movable = movablePieces(*from);
  if (movable < 2) co_return;
  co_yield FireEvent("PreMoveNumberChoice", match);

  const auto move = match.GetMoveInfo();
  auto pick = Make<IntTarget>(movable, match, player->GetMinMoveAmount());
  pick->Ask(*player, Prompts::NumberToMove);
  pick->kind = "MoveNumber";
  pick->forced = false;
  pick->source = move->nodeToMoveTo;
  pick->Has(KavonAttributes::GeneralPhaseButton, showSkip ? PhaseButtonTypes::Skip : PhaseButtonTypes::Cancel);
  co_yield pick;
  if (!pick->succeeded) co_return;
  // Caps the answer: with 3 movable pieces, an answer of 5 becomes 3.
  move->numberToMove = std::min(pick->targets.front(), movable);
  co_yield match.SetMoveInfo(move);
}

// If an ally comes along, only the ally's pieces are counted, because the wanderer moves in any case.
int MovePieces::movablePieces(const KavonBoardNode& from) const {
  const KavonPlayerEntity* ally = match.GetMoveInfo()->GetAlliedPlayer(match);
  const Factions moving = ally ? ally->faction : player->faction;
  // The types that may move are those of the player who moves, even if the counted pieces belong
  // to an ally.
  return static_cast<int>(std::ranges::count_if(
      from.Children(), [&](Entity* piece) { return Faction(*piece) == moving && canMove(*piece, *player); }));
}

// The step is noted when the returned action runs, not when it is created. The action may thus be
// prepared early, but it must run after the move, and this object must still exist then.
ActionPtr MovePieces::NoteStep(const AbilityDefinition* ability) {
  return AsAction([this, ability] { return noteStep(ability); }, match);
}

Steps<ActionPtr> MovePieces::noteStep(const AbilityDefinition* ability) {
  // Earlier steps can't be undone past a move that is final, so the whole stack goes. Resetting
  // `step` keeps Report() from using a node of that stack.
  if (!WasUndoableMove()) {
    step = nullptr;
    co_yield ClearUndoStack(match);
    co_return;
  }
  // A further move of the same step reuses the node, so that a single undo takes back both.
  if (!step) {
    const auto [undo, add] = match.CreateNewUndoEntry(*player, ability);
    step = &undo;
    co_yield add;
  }
  co_yield AddMoveInfoToUndoNode(*step);
}

// Writes the lines that execute() has collected. There are some only if returnLogInfo is set;
// otherwise MoveXPiecesToTarget has written them already. Run this after NoteStep(), which sets
// the node that the lines go to.
ActionPtr MovePieces::Report() {
  const auto report = [this]() -> Steps<ActionPtr> {
    for (const KavonGameLog& line : returnedGameLogs) co_yield AddGameLog(line, match, step);
  };
  return AsAction(report, match);
}

bool MovePieces::WasUndoableMove() const { return succeeded && AbilityTriggerUtils::RemoveAbilityCanUndo(*player); }

// A node has room for two moves. The first is stored in MoveInformation; if that already has a
// starting place, the move goes to MoveInformation2. A step may therefore contain at most two
// moves.
ActionPtr MovePieces::AddMoveInfoToUndoNode(UndoNode& undoNode) const {
  const auto first = undoNode.GetAttributeValue(KavonAttributes::MoveInformation);
  const bool isSecond = first && first->nodeToMoveFrom;
  const auto note =
      undoNode.ChangeAttribute(isSecond ? KavonAttributes::MoveInformation2 : KavonAttributes::MoveInformation,
                               Make<MoveInfo>(successfulMoveInfo));
  return addedByScenario ? AsAction({note, addedByScenario->Add(&undoNode)}, match) : note;
}

// Takes back the second move before the first, because the second may have carried on the same
// pieces. Each move is replayed with its ends swapped: 3 pieces that went from node 4 to node 7 go
// from 7 to 4.
Steps<ActionPtr> TakeBackMove(UndoNode* node) {
  auto& match = dynamic_cast<KavonMatch&>(node->match);
  for (const auto* key : {&KavonAttributes::MoveInformation2, &KavonAttributes::MoveInformation}) {
    const auto made = node->GetAttributeValue(*key);
    if (!made) continue;
    // Swaps the ends in a copy, so that the record in the node keeps the direction of the move.
    const auto back = Make<MoveInfo>(*made);
    std::swap(back->nodeToMoveFrom, back->nodeToMoveTo);
    co_yield match.SetMoveInfo(back);  // tells MoveXPiecesToTarget whose warriors move
    co_yield Make<MoveXPiecesToTarget>(back->numberToMove, *back->GetNode(match), *back->GetDestination(match), match,
                                       /*isUndo=*/true);
    co_yield forgetMove(match);
  }
  if (const auto& undoMove = GetScenarioScript(match.matchInitData->scenarioName).undoMove) {
    std::vector<Entity*> notes = node->Children();
    notes.push_back(node);  // in older saves, this node itself records what the scenario added to the move
    for (Entity* note : notes) co_yield Each(undoMove(note));
  }
  // Unlike after a move, no nodes are listed here: two moves and the changes of the scenario may
  // have touched more than two.
  co_yield Make<AssignNodeRulingFactions>(match);
}

// ---- The pieces

Steps<ActionPtr> MoveXPiecesToTarget::execute() {
  context->target = to;
  KavonPlayerEntity& player = *match.CurrentPlayer();
  const auto move = match.GetMoveInfo();
  const KavonPlayerEntity* ally = move ? move->GetAlliedPlayer(match) : nullptr;
  // With an ally, numToMove counts only the ally's warriors, as movablePieces() does, and the
  // wanderer is one more: 2 warriors make 3 pieces.
  const int number = ally ? numToMove + 1 : numToMove;

  std::vector<Entity*> pieces;
  for (Entity* piece : from.Children()) {
    const Factions faction = Faction(*piece);
    if ((faction == player.faction || (ally && faction == ally->faction)) && canMove(*piece, player)) {
      pieces.push_back(piece);
    }
  }
  // An undo must move back the pieces that the move brought, which are the last ones in the clearing. Other warriors
  // may differ from them: if the faction crafts with its warriors, some may be exhausted.
  if (isUndo) std::ranges::reverse(pieces);
  // The player's own pieces must come first, so that the cut below drops allied warriors and not
  // the wanderer. With 4 allied warriors and a number of 3, the wanderer and the first 2 warriors
  // remain. The partition must be stable, or it would destroy the order from above.
  std::ranges::stable_partition(pieces, [&](Entity* piece) { return Faction(*piece) == player.faction; });
  const auto isWarrior = [](Entity* piece) { return PieceType(*piece) == PieceTypes::Warrior; };
  const bool leadsWarriors = FactionUtils::IsWanderer(player.faction) && std::ranges::any_of(pieces, isWarrior);
  // std::ssize() is signed, so a negative number compares correctly; std::max() then turns it into
  // an empty list.
  if (number < std::ssize(pieces)) pieces.resize(std::max(number, 0));

  const SequenceHelper sequence(SequenceNames::MovePieces, match);
  co_yield sequence.Start();
  // A move appends the pieces, and an undo inserts them at the front in reverse. If a, b and c
  // were moved, the undo inserts c, then b, then a, so they stand as a, b, c again.
  for (Entity* piece : pieces) co_yield Make<Move>(*piece, to, match, isUndo ? 0 : Move::End);
  co_yield sequence.Stop();

  std::vector<Entity*> warriors;
  std::ranges::copy_if(pieces, std::back_inserter(warriors), isWarrior);
  if (!isUndo) {
    UndoNode* undoNode = GetLatestUndoNode(match);
    for (const KavonGameLog& line : logLines(player, number, warriors)) {
      // Collected lines let the caller write them later, to an undo node that is created only
      // after the move.
      if (returnLogInfo) {
        returnedGameLogs.push_back(line);
      } else {
        co_yield AddGameLog(line, match, undoNode);
      }
    }
  }
  if (leadsWarriors) co_yield GeneralAchievementEvent(player.accountID, {"wendrik_commander"}, match);
  // What follows are consequences of a new move. An undo must not cause outrage again.
  if (isUndo) co_return;

  if (to.HasKeep() && player.faction != Factions::OstrelBryx) {
    co_yield FirstTimeHint(FirstTimeHints::MoveToKeepArea, player);
  }
  // This only records the place, and the outrage itself is dealt with later. Until then, the step
  // can't be undone. A wanderer who moves without warriors causes none.
  if (to.HasSympathy() && !warriors.empty() && FactionUtils::KindOf(player.faction) != Factions::FenlowAlliance) {
    co_yield ChangeAttribute(player, KavonAttributes::OutrageLocation, to.entityID);
  }
}

// Gives one line, or two if a wanderer takes warriors along. A single piece has a text of its own,
// without a number.
std::vector<KavonGameLog> MoveXPiecesToTarget::logLines(const KavonPlayerEntity& player, int number,
                                                        const std::vector<Entity*>& warriors) const {
  const auto line = [&](std::string_view key) {
    return KavonGameLog(key).WithFaction(player).WithSuit(to).WithZoom(to);
  };
  if (!FactionUtils::IsWanderer(player.faction)) {
    return {number > 1 ? line("Log.Nonwendrik.Move").WithAmt(number) : line("Log.Nonwendrik.Move.one")};
  }
  std::vector<KavonGameLog> lines = {
      line(player.IsHostileClearing(to) ? "Log.Move.Wendrik.Hostile" : "Log.Move.Wendrik")};
  if (!warriors.empty()) {
    // Counts all moved warriors as the ally's, so the wanderer's own figure must not be of the
    // type Warrior. They share one owner, because only one ally can come along, so the first one
    // is enough to name the faction.
    const int allied = static_cast<int>(warriors.size());
    KavonGameLog buddies(allied > 1 ? "Log.Move.Buddy" : "Log.Move.Buddy.one");
    buddies.WithFaction(player).WithFaction2(*warriors.front()->owningPlayer);
    if (allied > 1) buddies.WithAmt(allied);
    lines.push_back(buddies);
  }
  return lines;
}

// ---- For any kind of move

bool MovePiecesUtil::IsValidNeighborToMoveTo(KavonBoardNode& neighbor, KavonPlayerEntity& player,
                                             KavonBoardNode& starting) {
  // A node without a type counts as None, and is valid only if the player's move locations include
  // that.
  const NodeTypes type = neighbor.GetAttributeValue(KavonAttributes::NodeType, NodeTypes::None);
  if (std::ranges::count(player.GetValidMoveLocations(), type) == 0 || !neighbor.CanMoveInto()) return false;
  // Ruling either end of the move is enough. If the player rules neither, the move needs an
  // exemption, from the player's own rules or from the scenario.
  return starting.GetRulingFaction() == player.faction || neighbor.GetRulingFaction() == player.faction ||
         !player.RequireRuleToMove(starting, neighbor) || player.match.matchInitData->scenarioRules.freeMoves;
}

// Moves pieces without asking the player or testing the rules of movement, so the caller must
// choose valid nodes. No ally is recorded, so only the player's own pieces move. The action keeps
// references to the player and both nodes, which must exist until it has run.
ActionPtr MovePiecesUtil::AutoMovePieces(KavonPlayerEntity& player, KavonBoardNode& source, KavonBoardNode& destination,
                                         int numWarriorsToMove) {
  const auto steps = [&player, &source, &destination, numWarriorsToMove]() -> Steps<ActionPtr> {
    KavonMatch& match = player.match;
    auto move = Make<MoveInfo>();
    move->nodeToMoveFrom = source.entityID;
    move->nodeToMoveTo = destination.entityID;
    move->numberToMove = numWarriorsToMove;
    co_yield match.SetMoveInfo(move);
    co_yield showPath(source, destination, player);
    co_yield Make<MoveXPiecesToTarget>(numWarriorsToMove, source, destination, match);
    co_yield Make<AssignNodeRulingFactions>(std::vector{&source, &destination}, match);
    co_yield forgetMove(match);
    co_yield FireEvent("PostMove", match);
  };
  return AsAction(steps, player.match);
}

}  // namespace game
