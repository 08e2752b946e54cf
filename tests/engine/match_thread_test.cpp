/*
 * Runs small rules, written as coroutines, on a match's main thread and checks the order in which
 * they get their turn. The rules report into `notes`, so that list shows how far the stack of
 * actions has come. A yielded action runs before the rule resumes, while a yielded null ends the
 * run with the rest still pending, and a further Thread().Run() goes on from there. The tests also
 * cover open questions with their counters, a rule that throws, and pushes and runs from within a
 * rule.
 */
#include "engine/match/match_thread.h"

#include "engine/actions/message_action.h"
#include "engine/actions/waits.h"
#include "engine/messages/message_router.h"
#include "engine/rules_test.h"
#include "foundation/messages/selection_answers.h"

namespace card_game {
namespace {

using MatchThreadTest = RulesTest;

// The counter decides which question is answered; the match is a default GameID and the button is
// always 0.
Value answerTo(int counter) { return Make<GameCustomChoice>(GameID(), 0, counter); }

TEST_F(MatchThreadTest, RunsATreeOfActionsDepthFirstAndWaitsInTheMiddle) {
  Run(Rule([this](Context) -> Steps<ActionPtr> {
    co_yield AsAction({Note("a"), Rule([this](Context) -> Steps<ActionPtr> {
                         co_yield Note("b");
                         co_yield nullptr;
                         co_yield Note("c");
                       })},
                      *match);
    co_yield Note("d");
  }));
  EXPECT_THAT(notes, ElementsAre("a@Table", "b@Table"));
  Thread().Run();
  EXPECT_THAT(notes, ElementsAre("a@Table", "b@Table", "c@Table", "d@Table"));
  EXPECT_EQ(Thread().DebugInfo(), "MatchThread()");
}

TEST_F(MatchThreadTest, OnlyOpenQuestionsTakeAnswers) {
  PlayerEntity* player = match->players[0];
  Run(Rule([this, player](Context) -> Steps<ActionPtr> {
    co_yield Make<ParallelResponseAction>(player, 7, *match);
    // A parallel question doesn't hold the rule up, so 7 and 12 are both open when it reaches the
    // loop.
    co_yield Make<ParallelResponseAction>(player, 12, *match);
    while (match->HasPendingResponse(12)) co_yield Make<WaitForParallelResponse>(*match);
    notes.push_back("12 answered");
    co_yield Make<WaitForResponseAction>(player, 20, *match);
    notes.push_back("20 answered");
  }));
  // Of the two open questions this is the one asked first, which is also the lower number.
  EXPECT_EQ(Thread().GetCounterForPlayerEntity(*player), 7);
  match->Write(answerTo(12));
  // The answer to 12 ends the loop although 7 is still open, and the same write carries the rule
  // on to question 20.
  EXPECT_THAT(notes, ElementsAre("12 answered"));
  EXPECT_THAT(errors, IsEmpty());

  // WaitForResponseAction has dropped the other questions, so it is an error to answer them.
  match->Write(answerTo(7));
  match->Write(answerTo(12));
  EXPECT_EQ(errors.size(), 2u);
  EXPECT_THAT(errors[0], testing::StartsWith("[MainMessageRouter] Trying to process message but could not find"));
  match->Write(answerTo(20));
  EXPECT_THAT(notes, ElementsAre("12 answered", "20 answered"));

  // While no question is open, an answer isn't logged as an error.
  Thread().GetResponse(20);
  match->Write(answerTo(20));
  EXPECT_EQ(errors.size(), 2u);
}

TEST_F(MatchThreadTest, AnActionThatThrowsEndsAndItsParentGoesOnLater) {
  const ActionPtr fails = Rule([](Context) { throw std::runtime_error("broken rule"); });
  EXPECT_THROW(Run(AsAction({fails, Note("next")}, *match)), std::runtime_error);
  EXPECT_THAT(notes, IsEmpty());
  // The action that threw has left the stack, so this run starts with its sibling and doesn't
  // throw again.
  Thread().Run();
  EXPECT_THAT(notes, ElementsAre("next@Table"));
}

// A step may push an action onto its own stack and end at once. Then the step must be removed from the stack, not the
// action that it pushed.
TEST_F(MatchThreadTest, WhatAStepPushesRunsBeforeItGoesOn) {
  Run(Rule([this](Context context) -> Steps<ActionPtr> {
    Thread().PushAction(WithContext(Note("pushed"), context));
    co_yield Note("yielded");
    notes.push_back("on");
    Thread().PushAction(WithContext(Note("last"), context));
  }));
  // The stack is last in, first out: "pushed" goes on first and the yielded note above it, so both
  // run, the upper one first, before the rule resumes with "on".
  EXPECT_THAT(notes, ElementsAre("yielded@Table", "pushed@Table", "on", "last@Table"));
}

TEST_F(MatchThreadTest, ARunFromWithinAStepWaitsForItsTurn) {
  Run(Rule([this](Context) -> Steps<ActionPtr> {
    // This call returns before "inner" has run, which is why "outer" is noted first.
    Run(Note("inner"));
    notes.push_back("outer");
    co_return;
  }));
  EXPECT_THAT(notes, ElementsAre("outer", "inner@Table"));
}

TEST_F(MatchThreadTest, ADisposedMatchStandsStill) {
  Run(Rule([this](Context) -> Steps<ActionPtr> {
    co_yield nullptr;
    notes.push_back("never");
  }));
  match->matchDisposed = true;
  Thread().Run();
  EXPECT_THAT(notes, IsEmpty());
}

TEST_F(MatchThreadTest, SimultaneousActionsTakeTurnsFromTheLastToTheFirst) {
  const auto waitOnce = [this](std::string name) {
    // The name is captured by value because the rule runs after waitOnce has returned.
    return Make<AnonymousAction>(
        [this, name](Context) -> Steps<ActionPtr> {
          co_yield Note(name);
          co_yield nullptr;
          co_yield Note(name);
        },
        *match);
  };
  Run(Make<SimultaneousAction>(std::vector<ActionPtr>{waitOnce("a"), Note("b"), waitOnce("c")}, *match));
  // In the first round "a" and "c" stop at their null while "b" finishes, so the second run has
  // just "c" and "a" left.
  EXPECT_THAT(notes, ElementsAre("c@Table", "b@Table", "a@Table"));
  Thread().Run();
  EXPECT_THAT(notes, ElementsAre("c@Table", "b@Table", "a@Table", "c@Table", "a@Table"));
}

}  // namespace
}  // namespace card_game
