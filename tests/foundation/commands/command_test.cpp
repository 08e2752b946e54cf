/*
 * Checks the life of a single command, the texts and lists that describe commands, and the two
 * ways to run steps without a queue: through the executor and in the background. Step returns true
 * as long as the command goes on, and a completed command stays completed. Some tests call Step by
 * hand, so no frame or wait is involved; the others let the loop pass frames. The background tests
 * have a fixture of their own without the executor, since RunInBackground works without it.
 */
#include "foundation/commands/command.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "foundation/commands/async_command.h"
#include "foundation/commands/atomic_action.h"
#include "foundation/commands/background_steps.h"
#include "foundation/commands/command_test_fixture.h"
#include "foundation/commands/type_tree.h"

namespace foundation {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Waits `steps` times and then ends. A negative number skips the loop and throws in the first
// step.
class Login : public Command {
 public:
  explicit Login(int steps) : steps(steps) {}
  void Abort() { MarkCompleted(); }

 private:
  Steps<Wait> execute() override {
    for (int step = 0; step < steps; ++step) co_yield Seconds{0.5};
    if (steps < 0) throw std::runtime_error("refused");
  }
  int steps;
};

TEST_F(CommandTest, ACommandRunsOnce) {
  Login ends(1);
  EXPECT_FALSE(ends.Started());
  EXPECT_TRUE(ends.Step());
  EXPECT_TRUE(ends.Started());
  EXPECT_FALSE(ends.Completed());
  // The single wait was used up by the first Step, so this one runs off the end of the steps.
  // Further calls keep returning false.
  EXPECT_FALSE(ends.Step());
  EXPECT_TRUE(ends.Completed());
  EXPECT_FALSE(ends.Step());

  Login aborted(5);
  aborted.Step();
  aborted.Abort();
  // Four waits were still to come, but a command marked as completed takes no further step.
  EXPECT_FALSE(aborted.Step());

  Login throws(-1);
  // Nothing guards the command here, so the exception leaves Step. The command must count as
  // completed all the same, or it could be stepped again.
  EXPECT_THAT([&] { throws.Step(); }, testing::ThrowsMessage<std::runtime_error>("refused"));
  EXPECT_TRUE(throws.Completed());
  EXPECT_FALSE(throws.Step());
}

TEST_F(CommandTest, ItsTextTellsWhatItWaitsFor) {
  Login login(1);
  EXPECT_EQ(login.ToString(), "Login");
  login.Current();
  // The second call must not add a second error; the empty log below shows that.
  login.Current();
  log.Expect(LogKind::Error, "Current was called before MoveNext!");
  EXPECT_THAT(log.Entries(), IsEmpty()) << "told once";
  login.Step();
  EXPECT_EQ(login.ToString(), "Login Seconds(0.5)");
  login.Step();
  EXPECT_EQ(login.ToString(), "Login");
}

// Two levels of nesting, to show that the text names the function first and then its types from
// the inside out.
struct Outer {
  struct Inner {
    CommandPtr make() {
      return std::make_shared<AtomicAction>([] {});
    }
  };
};

TEST_F(CommandTest, ActionsAreNamedAfterTheirOrigin) {
  EXPECT_EQ(GetTypeTree(typeid(Login)), "Login");
  EXPECT_EQ(GetTypeTree(typeid(Outer::Inner)), "Inner from Outer");
  EXPECT_EQ(Outer::Inner().make()->ToString(), "AtomicAction: make from Inner from Outer");
}

TEST_F(CommandTest, TheRegistryKnowsWhatHangs) {
  const auto pending = std::make_shared<Login>(1);
  const auto running = std::make_shared<Login>(1);
  const auto completed = std::make_shared<Login>(0);
  std::make_shared<Login>(1);  // destroyed at once, so it isn't listed
  running->Step();
  completed->Step();
  // The completed command is missing too: the registry lists what has yet to start or to end.
  EXPECT_THAT(CommandRegistry::GetAllCommands(), ElementsAre(running, pending)) << "the newest first";
  EXPECT_THAT(CommandRegistry::GetPendingCommands(), ElementsAre(pending));
  EXPECT_THAT(CommandRegistry::GetRunningCommands(), ElementsAre(running));
  EXPECT_EQ(CommandExecutor::GetPendingCommands(), "Pending Commands:\n\nLogin");
  running->Step();
  EXPECT_EQ(CommandExecutor::GetExecutingCommands(), "Running Commands:Empty");
}

TEST_F(CommandTest, CommandsRunSideBySide) {
  executor.LogExecutions = true;
  const CommandPtr first = AsCommand(Noting("a", 1));
  EXPECT_EQ(AsCommand(first), first);
  const auto async = std::make_shared<AsyncCommand>(first);
  Execute(async);
  // The wrapper is done as soon as it has started the inner command, so whoever waits for the
  // wrapper doesn't wait for a1. AsyncCompleted tells about the inner one.
  EXPECT_TRUE(async->Completed());
  EXPECT_FALSE(async->AsyncCompleted());
  const RoutineHandle second = Execute(Noting("b", 1));
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "b0"));
  Frame();
  EXPECT_THAT(TakeNotes(), ElementsAre("a1", "b1"));
  EXPECT_TRUE(async->AsyncCompleted());
  EXPECT_TRUE(second.Ended());
  log.Expect(LogKind::Log, "Executing: AsyncCommand");
  log.Expect(LogKind::Log, "Executing: ExecuteEnumerator for: Steps");
}

TEST_F(CommandTest, WithoutServicesNothingRuns) {
  // The executor can't be found on an inactive object, so Execute throws before the first note.
  services.SetActive(false);
  EXPECT_THAT([&] { Execute(Noting("never", 0)); },
              testing::ThrowsMessage<std::runtime_error>("Could not find CommandExecutor"));
  EXPECT_THROW(AsCommand(RoutinePtr()), std::invalid_argument);
}

class BackgroundTest : public LoopTest {
 protected:
  // Notes the unscaled time at each step. The counter is a member, so a test can read it while the
  // steps are still suspended.
  Steps<int> count(int last) {
    while (steps < last) {
      stepped.push_back(loop.Time().UnscaledTime());
      co_yield ++steps;
    }
  }
  int steps = 0;
  std::vector<double> stepped;
};

TEST_F(BackgroundTest, StepsAreSpacedAndNeverOnTheCallersStack) {
  // With a time scale of 0 the scaled time stands still, so the steps get on only if their spacing
  // uses unscaled time.
  loop.Time().SetTimeScale(0);
  const RoutineHandle running = RunInBackground(count(3), 0.2);
  EXPECT_EQ(steps, 0);
  // Both assertions must stop the test, because the lines below index into the recorded times.
  ASSERT_TRUE(loop.RunUntil([&] { return running.Ended(); }));
  ASSERT_EQ(stepped.size(), 3u);
  EXPECT_DOUBLE_EQ(stepped[1] - stepped[0], 0.2);
  EXPECT_DOUBLE_EQ(stepped[2] - stepped[1], 0.2);
}

TEST_F(BackgroundTest, AllStepsCanBeHeld) {
  const RoutineHandle running = RunInBackground(count(100));
  Frame();
  BackgroundPaused = true;
  Frames(100, 0.01);
  // The one step was taken before the pause. A hundred frames add none, and after the pause the
  // count goes on at 2 instead of catching up.
  EXPECT_EQ(steps, 1);
  BackgroundPaused = false;
  Frame(0.1);
  EXPECT_EQ(steps, 2);
}

TEST_F(BackgroundTest, AnExceptionEndsThem) {
  const auto fail = []() -> Steps<int> {
    co_yield 1;
    throw std::runtime_error("no move");
  };
  const RoutineHandle running = RunInBackground(fail());
  Frames(3, 0.01);
  EXPECT_TRUE(running.Ended());
  log.Expect(LogKind::Exception, "no move");
}

}  // namespace
}  // namespace foundation
