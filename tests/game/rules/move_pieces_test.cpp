/*
 * Runs MovePieces actions from clearing 1, answers their prompts and checks the messages, the
 * positions of the pieces and the outcome flags. A move asks for what is still open: the
 * destination unless it is preselected, the ally if one may come along, and the number if there is
 * a choice. A finished move can be added to an undo entry with AddMoveInfoToUndoNode, and
 * TakeBackMove later reverses what the entry holds. The playmat's move record has to be empty
 * again whichever way a move ends.
 */
#include "game/rules/move_pieces.h"

#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_node.h"
#include "game/match/scenario_scripts.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/rules_test.h"

namespace game {
namespace {

using enum Factions;

class MoveTest : public RulesTest {
 protected:
  // The first player moves, from clearing 1: its neighbours are 0, 2 and 12.
  void Begin(const std::vector<Factions>& factions) {
    RulesTest::Begin(factions);
    match->activeAccountID = match->players.front()->accountID;
    // PlaceWarriors and Moving dereference this pointer, so Begin has to come first. It is looked
    // up again on each Begin because one test starts a match per case.
    from = &Node(1);
  }
  void PlaceWarriors(Factions faction, int count) {
    while (count-- > 0) Place(faction, PieceTypes::Warrior, *from);
  }
  std::shared_ptr<MovePieces> Moving() { return Make<MovePieces>(*from, *match); }
  // Between moves the playmat holds an empty record.
  void ExpectNoMoveInProgress() {
    // The record itself stays in place and is dereferenced here; its two node IDs are what must be
    // unset.
    EXPECT_FALSE(match->GetMoveInfo()->nodeToMoveFrom);
    EXPECT_FALSE(match->GetMoveInfo()->nodeToMoveTo);
  }

  KavonBoardNode* from = nullptr;
};

TEST_F(MoveTest, AsksWhereToAndHowMany) {
  Begin({OstrelBryx, SkerraDynasties});
  PlaceWarriors(OstrelBryx, 3);
  const auto move = Moving();
  Run(move);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.MovePieces.SelectDestination");
  Choose(Node(2));
  EXPECT_EQ(Prompt(), "kavon.varne.actions.MovePiece.NumberToMove");
  // Two of three warriors go: one message for each inside a single MovePieces sequence, and the
  // log line after the sequence has closed.
  EXPECT_THAT(ChooseNumber(2),
              ElementsAre("Board Path1To2 but for OstrelBryx", "MovePieces {", "Warrior to BoardNode_2",
                          "Warrior to BoardNode_2", "}", "Log.Nonwendrik.Move"));
  EXPECT_TRUE(move->succeeded);
  EXPECT_TRUE(move->WasUndoableMove());
  EXPECT_EQ(Node(2).GetAttributeValue(KavonAttributes::RulingFaction), OstrelBryx);
  ExpectNoMoveInProgress();

  // A single piece needs no number.
  PlaceWarriors(OstrelBryx, 0);
  // Of the three warriors two have left, so one remains. That skips the number prompt and selects
  // the log key ending in ".one".
  Run(Moving());
  EXPECT_THAT(Choose(Node(0)), testing::Contains("Log.Nonwendrik.Move.one"));
}

TEST_F(MoveTest, AnEndedMoveLeavesNothingBehind) {
  Begin({OstrelBryx, SkerraDynasties});
  PlaceWarriors(OstrelBryx, 2);
  // Each entry answers the prompts of a fresh move. The last one gets as far as the number, which
  // is asked because two warriors stand there, and -1 ends the move at that point. No warrior may
  // leave, since the next entry needs both.
  const std::vector<std::function<void()>> ends = {
      [&] { Decline(); },
      [&] { Choose(Node(5)); },  // which wasn't offered
      [&] { Choose(Node(2)), ChooseNumber(-1); },
  };
  for (const auto& end : ends) {
    const auto move = Moving();
    Run(move);
    end();
    EXPECT_FALSE(move->succeeded);
    EXPECT_FALSE(move->WasUndoableMove());
    EXPECT_EQ(from->Children().size(), 2u);
    ExpectNoMoveInProgress();
  }
  // The box is no place to move from, so the action ends unsuccessfully without waiting for an
  // answer.
  const auto fromNowhere = Make<MovePieces>(*match->playmat->box, *match);
  Run(fromNowhere);
  EXPECT_FALSE(fromNowhere->succeeded);
}

TEST_F(MoveTest, AWandererTakesAnAllyAlong) {
  Begin({Wendrik, OstrelBryx});
  RulesSeat& wanderer = Seat(Wendrik);
  wanderer.allies = {OstrelBryx};
  wanderer.movePieces = {PieceTypes::Pawn, PieceTypes::Warrior};
  Seat(OstrelBryx).SetAttribute(KavonAttributes::RulingFaction, OstrelBryx);
  PlaceWarriors(OstrelBryx, 3);
  // The pawn is placed after the warriors, so the first child of the clearing, chosen below as the
  // ally, is a warrior.
  Entity& pawn = Place(Wendrik, PieceTypes::Pawn, *from);

  const auto move = Moving();
  move->preselectedDestination = &Node(2);
  Run(move);
  EXPECT_EQ(Prompt(), "kavon.varne.actions.MovePieces.WendrikChooseAlly");
  Choose(*from->Children().front());
  EXPECT_EQ(Prompt(), "kavon.varne.actions.MovePiece.NumberToMove");
  // Three pieces travel although 2 was chosen: the pawn, which also appears as "Warrior" in the
  // messages, and two allied warriors.
  EXPECT_THAT(ChooseNumber(2), ElementsAre("Board Path1To2 but for Wendrik", "MovePieces {", "Warrior to BoardNode_2",
                                           "Warrior to BoardNode_2", "Warrior to BoardNode_2", "}", "Log.Move.Wendrik",
                                           "Log.Move.Buddy", "GeneralEvent {", "}"));
  // The pawn was the last to be placed at the start, so being first here shows that it was moved
  // ahead of its allies.
  EXPECT_EQ(Node(2).Children().front(), &pawn) << "the wanderer goes first";
  // The number counts the allied warriors and leaves out the pawn.
  EXPECT_EQ(move->successfulMoveInfo.numberToMove, 2);

  // Allies don't come along into a forest.
  const auto slip = Moving();
  slip->preselectedDestination = &Node(12);
  Run(slip);
  EXPECT_TRUE(slip->succeeded);
}

TEST_F(MoveTest, WarriorsWhoEnterSympathyCauseOutrage) {
  // An ally of Invalid means that the mover goes alone. In these cases outrage and undoing exclude
  // each other: a move that causes outrage can't be taken back. A lone Wendrik causes none, but
  // the same move with a warrior of SkerraDynasties does.
  struct Case {
    Factions mover;
    Factions ally;
    bool causesOutrage;
    bool undoable;
  };
  for (const Case& test : std::vector<Case>{{OstrelBryx, Invalid, true, false},
                                            {FenlowAlliance, Invalid, false, true},
                                            {AutomatedAlliance, Invalid, false, true},
                                            {Wendrik, Invalid, false, true},
                                            {Wendrik, SkerraDynasties, true, false},
                                            {Wendrik, FenlowAlliance, true, false}}) {
    // Without an ally SkerraDynasties fills the second seat, so each case has two players.
    Begin({test.mover, test.ally == Invalid ? SkerraDynasties : test.ally});
    RulesSeat& mover = Seat(test.mover);
    mover.movePieces = {PieceTypes::Pawn, PieceTypes::Warrior};
    // The mover's own piece goes in before the ally's warrior, which makes the last child the ally
    // when it is chosen below.
    Place(test.mover, test.mover == Wendrik ? PieceTypes::Pawn : PieceTypes::Warrior, *from);
    if (test.ally != Invalid) {
      PlaceWarriors(test.ally, 1);
      mover.allies = {test.ally};
    }
    PlaceToken(FenlowAlliance, TokenTypes::Sympathy, Node(2));
    const auto move = Moving();
    move->preselectedDestination = &Node(2);
    Run(move);
    if (test.ally != Invalid) Choose(*from->Children().back());
    ASSERT_TRUE(move->succeeded);
    // The location is stored on the mover's seat even when an ally's warrior is the cause. Without
    // outrage the value equals an empty EntityID.
    EXPECT_EQ(mover.GetAttributeValue(KavonAttributes::OutrageLocation),
              test.causesOutrage ? Node(2).entityID : EntityID());
    EXPECT_EQ(move->WasUndoableMove(), test.undoable) << EnumUtil::ToString(test.mover);
  }
}

TEST_F(MoveTest, IsTakenBackByItsRecord) {
  Begin({OstrelBryx, SkerraDynasties});
  PlaceWarriors(OstrelBryx, 2);
  // The entry comes with an action that adds it to the match, and that action is run before any
  // move is recorded in it.
  const auto [undo, add] = match->CreateNewUndoEntry(Seat(OstrelBryx));
  Run(add);
  for (int destination : {2, 0}) {
    const auto move = Moving();
    move->preselectedDestination = &Node(destination);
    // The log line is handed back in returnedGameLogs instead of going to the playmat's log, which
    // is why the log is still empty after both moves.
    move->returnLogInfo = true;
    Run(move);
    // The first move leaves from two warriors and asks for a number. The second finds one and
    // doesn't ask.
    if (destination == 2) ChooseNumber(1);
    EXPECT_EQ(move->returnedGameLogs.size(), 1u);
    Run(move->AddMoveInfoToUndoNode(undo));
  }
  EXPECT_TRUE(match->playmat->logHolder->GetAttributeValue(TCAttributes::GameLogs, {}).empty());

  // One entry holds both moves, 1 to 2 and 1 to 0. Each is reversed in a sequence of its own, and
  // clearing 1 has its two warriors again.
  EXPECT_THAT(
      Run(AsAction([&] { return TakeBackMove(&undo); }, *match)),
      ElementsAre("MovePieces {", "Warrior to BoardNode_1", "}", "MovePieces {", "Warrior to BoardNode_1", "}"));
  EXPECT_EQ(from->Children().size(), 2u);
  EXPECT_EQ(from->GetAttributeValue(KavonAttributes::RulingFaction), OstrelBryx);
  ExpectNoMoveInProgress();
}

TEST_F(MoveTest, ScenariosAddToItAndTakeThatBack) {
  // Static, so that the script's lambdas can reach it without a capture.
  static std::vector<int> notes;
  ScenarioScript script;
  // Runs once the move has succeeded, when successfulMoveInfo holds the destination. The node left
  // in addedByScenario travels with the move into the undo entry and is what undoMove receives
  // later.
  script.afterMove = [](MovePieces* move) -> Steps<ActionPtr> {
    move->addedByScenario = &Create<UndoNode>(move->match, nullptr);
    move->addedByScenario->SetAttribute(KavonAttributes::Cost,
                                        move->successfulMoveInfo.GetDestination(move->match)->Index());
    co_return;
  };
  script.undoMove = [](Entity* note) -> Steps<ActionPtr> {
    // Tests whether the attribute is present, not its value, so the note for clearing 0 is counted
    // as well.
    if (const auto added = note->GetAttributeValue(KavonAttributes::Cost)) notes.push_back(*added);
    co_return;
  };
  AddScenarioScript("Adding", script);
  Begin({OstrelBryx, SkerraDynasties});
  PlaceWarriors(OstrelBryx, 2);
  // Has to match the name the script was registered under, and is set before the first move runs.
  match->matchInitData->scenarioName = "Adding";
  const auto [undo, add] = match->CreateNewUndoEntry(Seat(OstrelBryx));
  Run(add);
  for (int destination : {2, 0}) {
    const auto move = Moving();
    move->preselectedDestination = &Node(destination);
    Run(move);
    if (destination == 2) ChooseNumber(1);
    Run(move->AddMoveInfoToUndoNode(undo));
  }
  Run(AsAction([&] { return TakeBackMove(&undo); }, *match));
  // The moves went to 2 and then to 0, and taking them back visits the notes in reverse.
  EXPECT_THAT(notes, ElementsAre(0, 2)) << "the latest first";
}

TEST_F(MoveTest, AutomatedOpponentsMoveWithoutQuestions) {
  Begin({MechanicalOstrel, SkerraDynasties});
  PlaceWarriors(MechanicalOstrel, 3);
  Seat(MechanicalOstrel).SetAttribute(KavonAttributes::PlayerTurnLocation, 20);
  // Seat, start, destination and number are all given, so nothing is left to ask. Each of the
  // three warriors gets its own message.
  EXPECT_THAT(Run(MovePiecesUtil::AutoMovePieces(Seat(MechanicalOstrel), *from, Node(2), 3)),
              testing::Contains("Warrior to BoardNode_2").Times(3));
  ExpectNoMoveInProgress();
}

}  // namespace
}  // namespace game
