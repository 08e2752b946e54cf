/*
 * Follows a failure from the exception or code that causes it to the status that others read, and
 * on to the branch that is chosen by it. The commands are stepped by hand, so no time passes and
 * the number of steps shows where each one waits. A guard catches what its inner steps throw, logs
 * it and reports it as a status instead.
 */
#include <gmock/gmock.h>

#include "foundation/commands/command_test_fixture.h"
#include "foundation/commands/either.h"
#include "foundation/commands/exception_handled_command.h"
#include "foundation/commands/safe_enumerator.h"
#include "foundation/commands/validator.h"

namespace foundation {
namespace {

using testing::ElementsAre;

// Counts the steps after which the command goes on. The last Step returns false and isn't counted,
// so an Ending gives 1 and a command that ends at once gives 0.
int stepsOf(Command& command) {
  int steps = 0;
  while (command.Step()) ++steps;
  return steps;
}

TEST(ErrorInfo, TheMessageDoesNotCount) {
  const auto thrown = std::make_exception_ptr(std::runtime_error("lost"));
  const auto other = std::make_exception_ptr(std::runtime_error("lost"));
  EXPECT_TRUE(ErrorInfo(0, nullptr, "fine").Succeeded());
  // An exception makes it a failure even with code 0.
  EXPECT_TRUE(ErrorInfo(0, thrown).Failed());
  EXPECT_TRUE(ErrorInfo(7).Failed());
  EXPECT_EQ(ErrorInfo(7, nullptr, "one"), ErrorInfo(7, nullptr, "other"));
  // Exceptions are compared by identity: these two have the same type and text but are different
  // objects.
  EXPECT_FALSE(ErrorInfo(7, thrown) == ErrorInfo(7, other));
  EXPECT_EQ(ErrorInfo(7, nullptr, "hidden").ToString(), "[ErrorInfo: Code=7]");
  EXPECT_EQ(ErrorInfo(thrown).ToString(), "[ErrorInfo: Code=-1, Exception=std::runtime_error: lost]");
}

class FailureTest : public CommandTest {};

TEST_F(FailureTest, TheGuardTurnsExceptionsIntoAStatus) {
  ExceptionHandledCommand throws(AsRoutine(Throwing(2)));
  // Two waits, then the third Step meets the exception and returns false. Without the guard it
  // would leave stepsOf.
  EXPECT_EQ(stepsOf(throws), 2);
  EXPECT_EQ(throws.Status().Code, CoreErrors::UNEXPECTED_EXCEPTION);
  EXPECT_TRUE(throws.Status().Exception);
  log.Expect(LogKind::Exception, "broken");

  ExceptionHandledCommand fails(std::make_shared<Ending>(7));
  EXPECT_EQ(stepsOf(fails), 1);
  EXPECT_EQ(fails.Status(), ErrorInfo(7));

  ExceptionHandledCommand plain(AsRoutine(Noting("a", 1)));
  EXPECT_EQ(stepsOf(plain), 1);
  EXPECT_TRUE(plain.Status().Succeeded());
}

TEST_F(FailureTest, TheWayGoesOnByTheStatus) {
  for (const int code : {0, 5}) {
    const auto branch = [&](std::string name, int end) {
      return [this, name, end] {
        notes.push_back(name);
        return std::make_shared<Ending>(end);
      };
    };
    FailableEither either(std::make_shared<Ending>(code), branch("true", 3), branch("false", 4));
    // Read before the first step: the 99 that an unfinished Ending reports must not show through.
    EXPECT_TRUE(either.Status().Succeeded());
    // One step for the first command and one for the branch. The status is then that of the
    // branch, so a failure with code 5 ends as 4.
    EXPECT_EQ(stepsOf(either), 2);
    EXPECT_EQ(either.Status().Code, code == 0 ? 3 : 4);
    EXPECT_THAT(TakeNotes(), ElementsAre(code == 0 ? "true" : "false"));
  }
}

TEST_F(FailureTest, TheWayGoesOnByADecision) {
  for (const int code : {1, 2}) {
    Either<Ending> either(
        std::make_shared<Ending>(code), [](const auto& ended) { return ended->Status().Code == 1; },
        [&](const auto&) { return AsRoutine(Noting("true", 0)); },
        [&](const auto&) { return AsRoutine(Noting("false", 0)); });
    // The one step belongs to the Ending; the chosen branch runs to its end within the Step that
    // follows.
    EXPECT_EQ(stepsOf(either), 1);
    EXPECT_THAT(TakeNotes(), ElementsAre(code == 1 ? "true0" : "false0"));
  }
}

TEST_F(FailureTest, AValidatorJudgesAnewEachTime) {
  int asked = 0;
  Validator<Ending> validator(std::make_shared<Ending>(0), [&](const auto&) { return ErrorInfo(++asked); });
  EXPECT_EQ(stepsOf(validator), 1);
  EXPECT_EQ(validator.Status().Code, 1);
  // Nothing is stored, so each reading of the status calls the judge again. A judge with side
  // effects or a changing answer makes two readings differ.
  EXPECT_EQ(validator.Status().Code, 2);
}

TEST_F(FailureTest, NestedExceptionsReachTheCallback) {
  std::vector<std::string> calls;
  const auto note = [&](const std::exception_ptr& thrown) { calls.push_back(ExceptionText(thrown)); };
  const auto nesting = [](Steps<Wait> inner) -> Steps<Wait> {
    co_yield Seconds{1};
    co_yield std::move(inner);
    co_yield NextFrame{};
  };
  SafeEnumerator throws(AsRoutine(nesting(Throwing(1))), note);
  // The wait of a second and the frame of the inner steps make 2. The exception then ends the
  // outer steps as well, so their last yield isn't reached.
  EXPECT_EQ(stepsOf(throws), 2);
  SafeEnumerator ends(AsRoutine(nesting(Noting("a", 1))), note);
  // The inner steps take one frame here too, and the last yield of the outer ones makes 3. Going
  // into and out of the inner steps costs none.
  EXPECT_EQ(stepsOf(ends), 3);
  // The callback comes once for each of the two, also for the one that ended without an exception.
  EXPECT_THAT(calls, ElementsAre("std::runtime_error: broken", ""));
}

}  // namespace
}  // namespace foundation
