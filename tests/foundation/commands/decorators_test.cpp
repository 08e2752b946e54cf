/*
 * Puts commands together with operator| and checks the order of their steps, the time they take
 * and the status they end with. A decorator wraps everything to its left, so its place in the
 * chain decides what it guards, times or interrupts. Building a chain runs nothing; Execute or
 * Step does. Run carries a command to its end in frames of 0.1 s, while tests that call Step by
 * hand use its false result to show that no frame was needed. Exceptions caught on the way must be
 * expected in the log.
 */
#include "foundation/commands/decorators.h"

#include <gmock/gmock.h>

#include <optional>

#include "foundation/commands/animator.h"
#include "foundation/commands/command_test_fixture.h"
#include "foundation/commands/execute_parallel.h"
#include "foundation/commands/execute_serial.h"
#include "foundation/commands/inverse_lerp_over_time.h"

namespace foundation {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class DecoratorsTest : public CommandTest {
 protected:
  // Returns a command that adds "next0" to the notes, and ends with the status `code`.
  FailablePtr Next(int code) {
    return Noting("next", 0) | Validate([code](const auto&) { return ErrorInfo(code); });
  }
  // Runs the command to its end in frames of 0.1 s. Returns how many seconds that took.
  double Run(const CommandPtr& command) {
    // Unscaled time goes on when a test sets the time scale to 0, so durations can be measured in
    // a paused game as well.
    const double start = loop.Time().UnscaledTime();
    Execute(command);
    // Gives up after 1000 frames, which are 100 s, so a command that hangs fails the check below
    // instead of blocking the test. One that ends inside Execute gets no frame, and the result is
    // 0.
    for (int frame = 0; !command->Completed() && frame < 1000; ++frame) Frame(0.1);
    EXPECT_TRUE(command->Completed());
    return loop.Time().UnscaledTime() - start;
  }
};

TEST_F(DecoratorsTest, EachReportsItsOwnStatus) {
  constexpr int Fails = 7;
  // The values are bits, so Always is OnSuccess and OnFailure together, and a single & tells
  // whether the follower should have run.
  enum Follows { Never = 0, OnSuccess = 1, OnFailure = 2, Always = 3 };
  const auto act = [&] { notes.push_back("next"); };
  const auto makeSteps = [&] { return Noting("next", 0); };
  const auto makeFailable = [&] { return Next(5); };
  const auto judge = [](const auto&) { return ErrorInfo(8); };
  const auto never = [] { return false; };
  const auto atOnce = [] { return true; };
  const auto ignore = std::make_shared<ErrorLogger>();
  // One row for each decorator and kind of follower. The type of the follower decides whether its
  // status counts: ThenMaybe(Next(5)) ends with 5, but the same command passed as a RoutinePtr
  // gives 0. For OrElse a ready command gives 0 as well, and just the function that makes a
  // failable passes its 5 on. The -2 is the status of an interruption.
  const struct {
    const char* name;
    Follows follows;
    int afterSuccess;
    int afterFailure;
    std::optional<int> afterThrow;  // empty for decorators that don't catch exceptions
    std::function<FailablePtr(FailablePtr)> decorate;
  } cases[] = {
      {"ThenMaybe, action", OnSuccess, 0, Fails, -1, [&](auto c) { return c | ThenMaybe(act); }},
      {"ThenMaybe, steps", OnSuccess, 0, Fails, -1, [&](auto c) { return c | ThenMaybe(RoutinePtr(Next(5))); }},
      {"ThenMaybe, failable", OnSuccess, 5, Fails, -1, [&](auto c) { return c | ThenMaybe(Next(5)); }},
      {"ThenMaybe, makes steps", OnSuccess, 0, Fails, -1, [&](auto c) { return c | ThenMaybe(makeSteps); }},
      {"ThenMaybe, makes failable", OnSuccess, 5, Fails, -1, [&](auto c) { return c | ThenMaybe(makeFailable); }},
      {"OrElse, action", OnFailure, 0, 0, 0, [&](auto c) { return c | OrElse(act); }},
      {"OrElse, steps", OnFailure, 0, 0, 0, [&](auto c) { return c | OrElse(RoutinePtr(Next(5))); }},
      {"OrElse, failable", OnFailure, 0, 0, 0, [&](auto c) { return c | OrElse(Next(5)); }},
      {"OrElse, makes steps", OnFailure, 0, 0, 0, [&](auto c) { return c | OrElse(makeSteps); }},
      {"OrElse, makes failable", OnFailure, 0, 5, 5, [&](auto c) { return c | OrElse(makeFailable); }},
      {"OrHandleError", Never, 0, 0, 0, [&](auto c) { return c | OrHandleError(ignore); }},
      {"WithExceptionHandling", Never, 0, Fails, -1, [&](auto c) { return c | WithExceptionHandling(); }},
      {"Validate", Never, 8, 8, {}, [&](auto c) { return c | Validate(judge); }},
      {"AndValidate", Never, 8, Fails, {}, [&](auto c) { return c | AndValidate(judge); }},
      {"ThenMaybeLog", Never, 0, Fails, {}, [&](auto c) { return c | ThenMaybeLog("over"); }},
      {"Then", Always, 0, 0, {}, [&](auto c) { return c | Then(Next(5)) | WithExceptionHandling(); }},
      {"WithInterrupt", Never, 0, Fails, {}, [&](auto c) { return c | WithInterrupt(); }},
      {"InterruptAfter", Never, 0, Fails, {}, [&](auto c) { return c | InterruptAfter(30); }},
      {"InterruptAfter, too late", Never, -2, -2, {}, [&](auto c) { return c | InterruptAfter(0); }},
      {"WithInterruptOnAction", Never, 0, Fails, {}, [&](auto c) { return c | WithInterruptOnAction(never); }},
      {"WithInterruptOnAction, at once", Never, -2, -2, {}, [&](auto c) { return c | WithInterruptOnAction(atOnce); }},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    for (const int code : {0, Fails}) {
      // A command runs once, so each code needs a fresh one. Ending takes a frame and reports 99
      // until then, which would show up here if a status were read too early.
      const FailablePtr command = test.decorate(std::make_shared<Ending>(code));
      Run(command);
      EXPECT_EQ(command->Status().Code, code == 0 ? test.afterSuccess : test.afterFailure);
      // Example: OnSuccess is 1. With code 0 the mask is 1 and one note is expected; with code 7
      // it is 2, the result is 0, and the follower must have stayed out.
      EXPECT_THAT(TakeNotes(), SizeIs(test.follows & (code == 0 ? OnSuccess : OnFailure) ? 1 : 0));
    }
    // These decorators let exceptions through, so there is no status to compare.
    if (!test.afterThrow) continue;
    const FailablePtr command = test.decorate(AsFailable(AsCommand(Throwing(2))));
    Run(command);
    EXPECT_EQ(command->Status().Code, test.afterThrow);
    // The exception stays in the status where the failure is kept, with code -1. Where OrElse or
    // OrHandleError has dealt with it, it must be gone.
    EXPECT_EQ(command->Status().Exception != nullptr, test.afterThrow == -1);
    EXPECT_THAT(TakeNotes(), SizeIs(test.follows & OnFailure ? 1 : 0));
    log.Expect(LogKind::Exception, "broken");
  }
}

// A flow as a menu has it.
TEST_F(DecoratorsTest, AWholeFlow) {
  const auto login = [this](int code, double loading) {
    // The loading is a command of its own in brackets. InterruptAfter covers the login and both
    // followers, and OrElse stands after it so that it also hears of the time-out. The last Then
    // runs in either case.
    return std::make_shared<Ending>(code) | ThenMaybe([this] { notes.push_back("save"); }) |
           ThenMaybe(AsCommand(RealSeconds{loading}) | Then([this] { notes.push_back("loaded"); })) |
           InterruptAfter(30) |
           OrElse([this](const ErrorInfo& error) { notes.push_back(std::to_string(error.Code)); }) |
           Then([this] { notes.push_back("close"); });
  };
  Run(login(0, 5));
  EXPECT_THAT(TakeNotes(), ElementsAre("save", "loaded", "close"));
  // The 403 skips both ThenMaybe, so neither "save" nor "loaded" is noted.
  Run(login(403, 5));
  EXPECT_THAT(TakeNotes(), ElementsAre("403", "close"));
  Run(login(0, 50));
  // The time-out came after 30 s. Another 30 s go past the 50 s that the loading would have taken,
  // to show that the interrupted part doesn't wake up again.
  Frames(300, 0.1);
  EXPECT_THAT(TakeNotes(), ElementsAre("save", "-2", "close"));
}

TEST_F(DecoratorsTest, FollowersGetWhatCameBefore) {
  const auto lost = std::make_exception_ptr(std::runtime_error("lost"));
  const ErrorInfo failure(7, lost, "no answer");
  ErrorInfo got;
  Run(std::make_shared<Ending>(failure) | OrElse([&](const ErrorInfo& error) { got = error; }));
  EXPECT_EQ(got, failure);
  // Checked separately because the comparison of two ErrorInfo ignores the message.
  EXPECT_EQ(got.Message, "no answer");

  const auto ending = std::make_shared<Ending>(0);
  std::vector<std::shared_ptr<Ending>> seen;
  const auto see = [&](std::shared_ptr<Ending> command) { seen.push_back(std::move(command)); };
  // Notes the command and then agrees, by way of the comma operator. ThenEither therefore adds two
  // entries, one from the decision and one from the branch, which makes four with Then and
  // ThenMaybe.
  const auto agrees = [&](const auto& command) { return see(command), true; };
  Run(ending | Then(see));
  // The command has already ended in the run before, so the follower gets its turn without waiting
  // for it.
  Run(ending | ThenMaybe(see));
  Run(ending | ThenEither(agrees, see, [] { FAIL(); }));
  EXPECT_THAT(seen, SizeIs(4));
  EXPECT_THAT(seen, Each(ending));
}

TEST_F(DecoratorsTest, WhatEndsAtOnceTakesNoFrame) {
  const auto yes = [](const auto&) { return true; };
  const auto no = [](const auto&) { return false; };
  const CommandPtr flow =
      Noting("a", 0) | Then(Noting("b", 0)) | Then(no, Noting("never", 0)) | Then(yes, [&] { return Noting("c", 0); }) |
      ThenEither(no, Noting("never", 0), Noting("d", 0)) | ThenMaybe(Noting("e", 0)) | OrElse(Noting("never", 0)) |
      Then(CommandPtr()) | ThenParallel({AsCommand(Noting("f", 0)), AsCommand(Noting("g", 0))}) |
      Then([&] { notes.push_back("end"); });
  EXPECT_THAT(notes, IsEmpty()) << "nothing runs before the whole does";
  // False from the first Step means that the whole chain has ended in it. A single link that let
  // go of the frame would make this true.
  EXPECT_FALSE(flow->Step());
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "b0", "c0", "d0", "e0", "f0", "g0", "end"));

  // Then accepts a missing command on either side, or on both, and passes over it.
  EXPECT_FALSE((CommandPtr() | Then(Noting("alone", 0)))->Step());
  EXPECT_THAT(TakeNotes(), ElementsAre("alone0"));
  EXPECT_FALSE((CommandPtr() | Then(CommandPtr()))->Step());
}

TEST_F(DecoratorsTest, MissingStepsAreTold) {
  // Thrown while the chain is built, as no Step is called. The two below are found out when the
  // chain gets to the missing command.
  EXPECT_THROW(CommandPtr() | OrElse([] {}), std::invalid_argument);
  EXPECT_THROW((Noting("a", 0) | Then([] { return CommandPtr(); }))->Step(), std::invalid_argument);
  EXPECT_THROW((Noting("a", 0) | ThenMaybe(CommandPtr()))->Step(), std::invalid_argument);
}

// Adds its text to the notes when it is destroyed, at the end of the steps that hold it.
struct Farewell {
  // Reads the text through a pointer into the closure of the lambda. A coroutine doesn't copy the
  // captures of its lambda into its own frame, so the closure has to outlive the frame.
  ~Farewell() { notes->push_back(*text); }
  std::vector<std::string>* notes;
  const std::string* text;
};

TEST_F(DecoratorsTest, CapturesLiveAsLongAsTheStepsThatUseThem) {
  // Long enough to be on the heap, where the sanitizer notices when it is read after its end.
  const std::string text = "a text of some length, so that it is no part of the lambda";
  const auto steps = [this, text]() -> Steps<Wait> {
    const Farewell farewell{&notes, &text};
    co_yield Seconds{100};
  };
  const std::function<CommandPtr()> flows[] = {
      [&] { return Noting("a", 0) | Then(steps); },
      [&] { return Noting("a", 0) | ThenMaybe(steps); },
      [&] { return Throwing(0) | OrElse(steps); },
      [&] { return Repeat(steps); },
  };
  for (const auto& makeFlow : flows) {
    CommandPtr flow = makeFlow();
    // What comes before the steps ends at once, so this one call already takes them to their long
    // wait, with the Farewell alive.
    flow->Step();
    // Drops what the first command noted, so that the farewell is the one note left.
    notes.clear();
    flow = nullptr;  // half-way
    EXPECT_THAT(TakeNotes(), ElementsAre(text));
  }
  log.Expect(LogKind::Exception, "broken");
}

TEST_F(DecoratorsTest, AFlowLetsGoOfItsFunctionsWhenItHasEnded) {
  struct Menu {
    CommandPtr running;
  };
  const std::function<CommandPtr(std::shared_ptr<Menu>)> flows[] = {
      [&](auto menu) { return Noting("a", 0) | Then([menu] {}); },
      [&](auto menu) { return Noting("a", 0) | ThenMaybe([menu] {}) | OrElse([menu] {}); },
      [&](auto menu) { return RepeatWhile([menu] { return std::make_shared<Noop>(); }, [](auto&) { return false; }); },
      [&](auto menu) { return Noting("a", 0) | WithInterruptOnAction([menu] { return false; }); },
  };
  for (const auto& makeFlow : flows) {
    auto menu = std::make_shared<Menu>();
    // Closes a circle: the menu owns the flow, and the flow's function owns the menu. Neither
    // could ever be freed if the flow kept its functions after its end.
    menu->running = makeFlow(menu);
    Run(menu->running);
    const std::weak_ptr<Menu> left = menu;
    menu = nullptr;
    EXPECT_TRUE(left.expired());
  }
}

TEST_F(DecoratorsTest, ConditionsAreGuardedAsWell) {
  const auto waiting = []() -> Steps<Wait> {
    co_yield Until{[]() -> bool { throw std::runtime_error("no such scene"); }};
  };
  Run(waiting() | OrElse([this](const ErrorInfo& error) { notes.push_back(std::to_string(error.Code)); }));
  // Here no OrElse follows, but the command must still end and the exception must be logged, hence
  // the second entry to expect.
  Run(Parallel({AsCommand(waiting())}));
  EXPECT_THAT(TakeNotes(), ElementsAre("-1"));
  log.Expect(LogKind::Exception, "no such scene");
  log.Expect(LogKind::Exception, "no such scene");
}

// ---- Time ----

TEST_F(DecoratorsTest, TimeOutsGoOnWhileTheGameIsPaused) {
  loop.Time().SetTimeScale(0);
  const auto forever = [] { return AsCommand(While{[] { return true; }}); };
  EXPECT_NEAR(Run(forever() | InterruptAfter(2)), 2, 0.01);
  EXPECT_NEAR(Run(AsCommand(RealSeconds{2})), 2, 0.01);

  const CommandPtr delayed = Noting("a", 0) | DelayFor(2);
  Execute(delayed);
  // DelayFor counts scaled time, unlike InterruptAfter and RealSeconds above: 10 s of frames in a
  // paused game bring it no further.
  Frames(100, 0.1);
  EXPECT_THAT(TakeNotes(), IsEmpty());
  loop.Time().SetTimeScale(1);
  // These frames make 1.9 s of the delay of 2 s, and the two below take it to 2.1 s.
  Frames(19, 0.1);
  EXPECT_THAT(TakeNotes(), IsEmpty());
  Frames(2, 0.1);
  EXPECT_THAT(TakeNotes(), ElementsAre("a0"));

  const CommandPtr command = std::make_shared<Noop>();
  // No wrapper is made for a delay of 0; the same command comes back.
  EXPECT_EQ(command | DelayFor(0), command);
}

TEST_F(DecoratorsTest, AnInterruptionFreesAtOnceWhatIsHeldBelowIt) {
  const auto held = std::make_shared<int>();
  // The pointer is a parameter, so it lives in the frame of the coroutine. The use count therefore
  // tells when that frame is destroyed.
  const auto hold = [](std::shared_ptr<int> /*held*/, int frames, std::function<void()> last) -> Steps<Wait> {
    for (int frame = 0; frame < frames; ++frame) co_yield NextFrame{};
    last();
    co_yield NextFrame{};
  };
  const CommandPtr request = AsCommand(hold(held, 10, [] {}));
  const auto interruptable = request | Then([] {}) | WithExceptionHandling() | WithInterrupt();
  Execute(interruptable);
  EXPECT_EQ(held.use_count(), 2);
  // Reaches through the decorators down to the request and frees its steps now, although the test
  // still holds the request itself. The second call must do no harm.
  interruptable->Interrupt();
  interruptable->Interrupt();
  EXPECT_EQ(held.use_count(), 1);
  EXPECT_TRUE(interruptable->Completed() && interruptable->Interrupted() && request->Completed());

  // An interruption from within a step takes effect right after that step.
  std::shared_ptr<InterruptableCommand> own;
  own = AsCommand(hold(held, 1,
                       [&] {
                         own->Interrupt();
                         // A coroutine must not be destroyed while it is running, so the pointer
                         // is still held here and goes when the step has returned. The yield after
                         // last() keeps the steps from ending, and freeing it, by themselves.
                         EXPECT_EQ(held.use_count(), 2);
                       })) |
        WithInterrupt();
  Execute(own);
  Frames(1);
  EXPECT_EQ(held.use_count(), 1);
}

TEST_F(DecoratorsTest, AnInterruptionComesTooLateForWhatHasEnded) {
  // The condition for the interruption is true as soon as the command has ended.
  int asked = 0;
  const CommandPtr ended = AsCommand(Noting("a", 1));
  const FailablePtr watched = ended | WithInterruptOnAction([&] { return ++asked, ended->Completed(); });
  Run(watched);
  // Makes sure that the condition was asked at all; otherwise the success below would prove
  // nothing.
  EXPECT_GT(asked, 0);
  EXPECT_TRUE(watched->Status().Succeeded());
}

TEST_F(DecoratorsTest, SlowCommandsAreToldOnce) {
  for (const bool asError : {false, true}) {
    const auto lasting = [](double seconds) { return AsCommand(RealSeconds{seconds}); };
    Run(lasting(3) | WarningAfter(5, "slow", asError));
    EXPECT_THAT(log.Entries(), IsEmpty());
    // The command runs its full 7 s, give or take one frame, so the warning doesn't interrupt it.
    EXPECT_NEAR(Run(lasting(7) | WarningAfter(5, "slow", asError)), 7, 0.11);
    log.Expect(asError ? LogKind::Error : LogKind::Warning, "slow");
    EXPECT_THAT(log.Entries(), IsEmpty());
  }
}

TEST_F(DecoratorsTest, WaitsThatAreOverTakeNoFrame) {
  bool loaded = true;
  const CommandPtr unstarted = std::make_shared<Noop>();
  EXPECT_FALSE(AsCommand(Until{[&] { return loaded; }})->Step());
  EXPECT_FALSE(AsCommand(While{[&] { return !loaded; }})->Step());
  EXPECT_FALSE(AsCommand(RealSeconds{0})->Step());

  const CommandPtr waiting = WaitFor(unstarted);
  // WaitFor watches the other command but doesn't start it. It goes on waiting until something
  // else has stepped that command to its end.
  EXPECT_TRUE(waiting->Step());
  unstarted->Step();
  EXPECT_FALSE(waiting->Step());
  EXPECT_EQ(AsCommand(Until{[&] { return loaded; }})->ToString(),
            "Until: TestBody from DecoratorsTest_WaitsThatAreOverTakeNoFrame_Test");
  EXPECT_EQ(AsCommand(RealSeconds{1.5})->ToString(), "Wait : 1.5");
}

// ---- Side by side ----

TEST_F(DecoratorsTest, ParallelCommandsStartTogetherAndTheLastOneEndsThem) {
  // Takes a function instead of a list, so that the commands are made when it starts. That is why
  // "made" is missing until Execute, and the text can't name any commands before.
  const auto parallel = std::make_shared<ExecuteParallel>([this] {
    notes.push_back("made");
    return std::vector{AsCommand(Noting("a", 1)), AsCommand(Throwing(1)), AsCommand(Noting("b", 3))};
  });
  EXPECT_THAT(notes, IsEmpty());
  EXPECT_EQ(parallel->ToString(), "ExecuteParallel: Not yet executing.");
  Execute(parallel);
  EXPECT_THAT(TakeNotes(), ElementsAre("made", "a0", "b0"));
  Frames(3);
  // The second command throws after one frame. Its exception is logged, and the other two go on to
  // their own ends.
  EXPECT_THAT(TakeNotes(), ElementsAre("a1", "b1", "b2", "b3"));
  Frame();
  EXPECT_TRUE(parallel->Completed());
  log.Expect(LogKind::Exception, "broken");
  EXPECT_FALSE(Parallel({})->Step());
}

TEST_F(DecoratorsTest, ParallelCommandsMayStartOneAfterTheOther) {
  std::vector<double> starts;
  const auto noteTime = [&] { return AsCommand(Noting("", 0)) | Then([&] { starts.push_back(loop.Time().Time()); }); };
  // The starts lie 0.5 s apart although each command ends at once.
  Run(Parallel({noteTime(), noteTime(), noteTime()}, 0.5));
  ASSERT_THAT(starts, SizeIs(3));
  EXPECT_NEAR(starts[1] - starts[0], 0.5, 0.01);
  EXPECT_NEAR(starts[2] - starts[1], 0.5, 0.01);
}

TEST_F(DecoratorsTest, SerialCommandsRunInOrder) {
  std::vector<CommandPtr> commands{AsCommand(Noting("a", 1)), AsCommand(Noting("b", 0)), AsCommand(Noting("c", 0))};
  ExecuteSerial serial(commands);
  // The serial command must keep its own list, so emptying this one changes nothing.
  commands.clear();
  EXPECT_TRUE(serial.Step());
  // Ends a and runs b and c in the same step, as neither of them waits.
  EXPECT_FALSE(serial.Step());
  EXPECT_THAT(TakeNotes(), ElementsAre("a0", "a1", "b0", "c0"));
}

// ---- On the screen ----

TEST_F(DecoratorsTest, AnAnimatorShowsTheStepsForALeastTime) {
  struct Animator : Component, IAnimator {
    void SetBool(const std::string& parameter, bool value) override {
      EXPECT_EQ(parameter, "Visible");
      visible = value;
    }
    bool visible = false;
  };
  const struct {
    double lasts;
    int minDuration;
    double visibleFor;
  } cases[] = {{1, 3, 3}, {5, 3, 5}, {1, 0, 1}};
  for (const auto& test : cases) {
    const double start = loop.Time().Time();
    Animator& animator = NewObject().Add<Animator>();
    const FailablePtr command = AsCommand(RealSeconds{test.lasts}) |
                                Validate([](const auto&) { return ErrorInfo(4); }) |
                                WithAnimationParameter(&animator, "Visible", true, test.minDuration);
    Execute(command);
    EXPECT_TRUE(animator.visible);
    EXPECT_TRUE(loop.RunUntil([&] { return !animator.visible; }));
    EXPECT_NEAR(loop.Time().Time() - start, test.visibleFor, 0.02);
    // The status of the wrapped command comes through the animation unchanged.
    EXPECT_EQ(command->Status().Code, 4);
  }

  Animator& gone = NewObject().Add<Animator>();
  Execute(AsCommand(RealSeconds{1}) | WithAnimationParameter(&gone, "Visible", true));
  // The animator goes while the command still has to switch it back. The frame of 2 s then takes
  // the wait past its end, which must work without it.
  gone.Object().DestroyNow();
  Frame(2);
}

TEST_F(DecoratorsTest, AnObjectIsSwitchedOnForSlowStepsOnly) {
  SceneObject& spinner = NewObject();
  const auto shownFrames = [&](double lasts, double after) {
    spinner.SetActive(false);
    const CommandPtr command = Noting("a", static_cast<int>(lasts * 10)) | WithActivatedObject(&spinner, after);
    Execute(command);
    int shown = 0;
    // Looks before each frame, at 0, 0.1 and so on up to 0.9 s. With a delay of 0.55 the object is
    // on from 0.6, which gives 4; with 0 it misses just the first look.
    for (; !command->Completed(); Frame(0.1)) shown += spinner.ActiveSelf();
    EXPECT_FALSE(spinner.ActiveSelf());
    return shown;
  };
  EXPECT_EQ(shownFrames(1, 2), 0);
  EXPECT_EQ(shownFrames(1, 0), 9) << "from the second step on";
  EXPECT_EQ(shownFrames(1, 0.55), 4);
}

TEST_F(DecoratorsTest, ProgressNeverReachesOne) {
  std::vector<double> ticks;
  const auto note = [&](double progress) { ticks.push_back(progress); };
  EXPECT_NEAR(Run(AsCommand(InverseLerpOverTime(1, note))), 1, 0.001);
  // One second in frames of 0.1 s ends with 0.9, so a callback that has to show the final state
  // needs a follower for it.
  EXPECT_THAT(ticks,
              testing::Pointwise(testing::DoubleNear(1e-9), {0.0, 0.0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9}));
  ticks.clear();
  // A duration of 0 must not lead to a division of 0 by 0: there is one tick with 0, and the
  // command ends at once.
  EXPECT_FALSE(InverseLerpOverTime(0, note).Step());
  EXPECT_THAT(ticks, ElementsAre(0));
}

// ---- Repetition ----

TEST_F(DecoratorsTest, RepetitionStopsWhenToldSo) {
  int made = 0;
  const auto make = [&] { return std::make_shared<Ending>(++made); };
  const auto untilThird = [](const auto& ended) { return ended->Status().Code < 3; };
  Run(RepeatWhile(make, untilThird));
  EXPECT_EQ(made, 3);
  made = 0;
  // The pause comes between two rounds, not after the last: 2 pauses of 5 s and 3 commands of one
  // frame each make 10.3 s.
  EXPECT_NEAR(Run(RepeatWhile(make, untilThird, [](const auto&) { return Seconds{5}; })), 10.3, 0.01);
  EXPECT_EQ(made, 3);
}

TEST_F(DecoratorsTest, EndlessRepetitionLetsGoOfTheFrame) {
  int made = 0;
  Execute(Repeat([&] { return ++made, std::make_shared<Noop>(); }));
  // Each round ends at once, so a loop that went on until it had to wait would never return from
  // here.
  Frame();
  EXPECT_GT(made, 1);
}

}  // namespace
}  // namespace foundation
