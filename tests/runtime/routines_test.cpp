/*
 * Checks when routines continue, in which order a frame does its work, and what happens when steps
 * fail, are stopped or lose their owner. A routine is a coroutine that yields waits. Starting it
 * runs it at once up to its first wait, and later frames resume it. The small step functions of
 * the fixture write to one shared list, so the order of its texts shows the order of events. Time
 * passes only through Frame() or RunUntil().
 */
#include <gmock/gmock.h>

#include <stdexcept>
#include <thread>

#include "runtime/loop_test.h"

namespace runtime {
namespace {

using testing::ElementsAre;

class RoutinesTest : public LoopTest {
 protected:
  // With no frames it never yields, so it is finished as soon as it is started.
  Steps<Wait> say(std::string text, int frames = 0) {
    for (int frame = 0; frame < frames; ++frame) co_yield NextFrame{};
    said.push_back(text);
  }
  Steps<Wait> sayAfter(Wait wait, std::string text) {
    co_yield wait;
    said.push_back(text);
  }
  // Throws on its first step after the given number of frames.
  Steps<Wait> fail(int frames) {
    for (int frame = 0; frame < frames; ++frame) co_yield NextFrame{};
    throw std::runtime_error("broken");
  }

  // Runs the nested steps, then takes one more frame.
  static Steps<Wait> nest(int depth) {
    // Each level waits for the inner one and then adds a frame, so a depth of 4 takes 5 frames.
    if (depth > 0) co_yield nest(depth - 1);
    co_yield NextFrame{};
  }

  std::vector<std::string> said;
};

TEST_F(RoutinesTest, EachWaitEndsInItsFrame) {
  std::int64_t begin = 0;
  // Counts frames since the routine of the current case was started.
  const auto frame = [&] { return loop.Time().FrameCount() - begin; };
  struct Case {
    std::string name;
    // A function rather than a wait, because some cases start a routine of their own, which must
    // not happen before begin is set.
    std::function<Wait()> wait;
    int frame;  // frames take 0.1 s, and game time passes at half speed
  };
  const std::vector<Case> cases{
      {"nothing", [] { return Wait(); }, 1},
      {"no nested routine", [] { return RoutinePtr(); }, 1},
      {"end of frame", [] { return EndOfFrame{}; }, 1},
      {"no game time", [] { return Seconds{0}; }, 1},
      {"game time", [] { return Seconds{0.2}; }, 4},
      {"real time", [] { return RealSeconds{0.2}; }, 2},
      {"a condition", [&] { return Until{[&] { return frame() >= 3; }}; }, 3},
      {"the end of a condition", [&] { return While{[&] { return frame() < 5; }}; }, 5},
      {"a condition that holds", [] { return Until{[] { return true; }}; }, 1},
      {"nested steps", [&] { return say("", 2); }, 2},
      {"nested steps that end at once", [&] { return say(""); }, 0},
      {"a routine that runs", [&] { return loop.Start(nullptr, say("", 3)); }, 3},
      {"a routine that has ended", [&] { return loop.Start(nullptr, say("")); }, 0},
  };
  // A frame of 0.1 s now brings 0.05 s of game time, so 0.2 s take four frames in game time but
  // two in real time.
  loop.Time().SetTimeScale(0.5);
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    Frame(0.1);
    begin = loop.Time().FrameCount();
    // Steps without a wait end within this call, which is why two cases expect frame 0.
    const RoutineHandle routine = loop.Start(nullptr, sayAfter(each.wait(), each.name));
    while (!routine.Ended() && frame() < 20) Frame(0.1);
    EXPECT_EQ(frame(), each.frame);
  }
}

// Registers one entry for each stage of a frame, in an order unlike the expected one, so that the
// result can't come from the order of registration.
TEST_F(RoutinesTest, AFrameHasAFixedOrder) {
  struct Part : Component {
    explicit Part(std::vector<std::string>& said) : said(said) {}
    void onUpdate() override { said.push_back("update"); }
    void onLateUpdate() override { said.push_back("late update"); }
    void onDestroy() override { said.push_back("destroy"); }
    std::vector<std::string>& said;
  };
  SceneObject& object = NewObject();
  object.Add<Part>(said);
  const Subscription input = loop.OnInput.Listen([&] { said.push_back("input"); });
  const Subscription animation = loop.OnAnimation.Listen([&] { said.push_back("animation"); });
  const Subscription draw = loop.OnDraw.Listen([&] { said.push_back("draw"); });
  loop.Start(nullptr, sayAfter(EndOfFrame{}, "end of frame"));
  // Both routines are due in the same stage, where they continue in the order they were started.
  loop.Start(nullptr, sayAfter(RealSeconds{0}, "routine"));
  loop.Start(nullptr, sayAfter(NextFrame{}, "later routine"));
  loop.Post([&] { said.push_back("posted"); });
  // The object is destroyed while drawing, but its component hears of it only after the
  // end-of-frame routines.
  const Subscription destroying = loop.OnDraw.Listen([&] { object.Destroy(); });

  Frame();
  EXPECT_THAT(said, ElementsAre("posted", "input", "update", "routine", "later routine", "animation", "late update",
                                "draw", "end of frame", "destroy"));
}

TEST_F(RoutinesTest, NestedRoutinesGoOnWithoutLosingFrames) {
  // An outer routine continues in the same step in which the inner one ends, however deeply they are nested.
  const RoutineHandle routine = loop.Start(nullptr, nest(4));
  // Four of the five frames that a depth of 4 needs.
  Frames(4);
  EXPECT_FALSE(routine.Ended());
  Frame();
  EXPECT_TRUE(routine.Ended());
}

TEST_F(RoutinesTest, WhoWaitsForAThrownRoutineGoesOn) {
  // Both failing routines throw in the second frame. Whoever waits for them continues in that same
  // frame, as if they had ended normally.
  loop.Start(nullptr, sayAfter(loop.Start(nullptr, fail(2)), "after a handle"));
  loop.Start(nullptr, sayAfter(fail(2), "after nested steps"));
  // A condition that throws ends the routine that waits on it, so its text is never said.
  loop.Start(nullptr, sayAfter(Until{[]() -> bool { throw std::runtime_error("bad condition"); }}, "never"));
  Frame();
  EXPECT_TRUE(said.empty());
  log.Expect(LogKind::Exception, "std::runtime_error: bad condition");
  Frame();
  EXPECT_THAT(said, ElementsAre("after a handle", "after nested steps"));
  log.Expect(LogKind::Exception, "std::runtime_error: broken");
  // Expect takes one entry at a time, and both routines failed with the same text.
  log.Expect(LogKind::Exception, "std::runtime_error: broken");
}

TEST_F(RoutinesTest, StoppingFreesTheStepsAndReleasesThoseWhoWait) {
  const auto guard = std::make_shared<int>();
  // The pointer is a parameter, because a coroutine keeps copies of its parameters but not of a
  // lambda's captures. The steps then hold the second reference until they are freed.
  const auto hold = [](std::shared_ptr<int> held) -> Steps<Wait> {
    co_yield Seconds{100};
    ++*held;
  };
  const RoutineHandle stopped = loop.Start(nullptr, hold(guard));
  loop.Start(nullptr, sayAfter(stopped, "released"));
  EXPECT_EQ(guard.use_count(), 2);
  // The steps are freed within this call, but the routine that waits goes on only in the next
  // frame.
  stopped.Stop();
  EXPECT_EQ(guard.use_count(), 1);
  EXPECT_TRUE(stopped.Ended());
  Frame();
  EXPECT_THAT(said, ElementsAre("released"));
  // The stopped wait of 100 s no longer counts as something to come, so this gives up without
  // moving the clock that far.
  EXPECT_FALSE(loop.RunUntil([] { return false; }, 1000)) << "nothing waits any more";
  EXPECT_LT(loop.Time().RealTime(), 100);
}

TEST_F(RoutinesTest, StepsMayStopThemselvesAndOthers) {
  RoutineHandle self, other;
  // The steps use the captures of this lambda, so it has to outlive the routine. A temporary would
  // leave them with dangling references.
  const auto stopBoth = [&]() -> Steps<Wait> {
    // Start runs the steps up to here before it returns, so without this wait both handles would
    // still be unset when they are stopped.
    co_yield NextFrame{};
    // Stopping itself doesn't cut the current step short. The steps run on to their next wait and
    // are never resumed from there.
    self.Stop();
    other.Stop();
    said.push_back("finishes its step");
    co_yield NextFrame{};
    said.push_back("never");
  };
  self = loop.Start(nullptr, stopBoth());
  // It is due in the same frame, but was started later, so it is stopped before its turn.
  other = loop.Start(nullptr, sayAfter(NextFrame{}, "never"));
  loop.Start(nullptr, sayAfter(self, "goes on in the same frame"));
  Frame();
  EXPECT_TRUE(self.Ended());
  Frames(2);
  EXPECT_THAT(said, ElementsAre("finishes its step", "goes on in the same frame"));
}

// Applies each change once from outside, between two frames, and once from within the running
// routine itself. Disabling only the component is the one case here that lets the routine go on.
TEST_F(RoutinesTest, ARoutineEndsWithItsOwner) {
  struct Case {
    std::string name;
    std::function<void(Component&)> act;
    bool ends;
  };
  const std::vector<Case> cases{
      {"destroyed component", [](Component& owner) { owner.Destroy(); }, true},
      {"destroyed object", [](Component& owner) { owner.Object().Parent()->Destroy(); }, true},
      {"inactive parent", [](Component& owner) { owner.Object().Parent()->SetActive(false); }, true},
      {"stopped", [](Component& owner) { owner.StopRoutines(); }, true},
      {"disabled component", [](Component& owner) { owner.SetEnabled(false); }, false},
  };
  for (const Case& each : cases) {
    for (const bool inside : {false, true}) {
      SCOPED_TRACE(each.name + (inside ? " from inside" : ""));
      // The owner sits on a child object, so that the cases can also destroy or deactivate the
      // parent above it.
      Component& owner = NewObject().CreateChild("Child").Add<Component>();
      // Captures nothing and takes all it needs as parameters, which the coroutine copies.
      const auto endless = [](bool inside, Component* owner, std::function<void(Component&)> act) -> Steps<Wait> {
        co_yield NextFrame{};
        if (inside) act(*owner);
        while (true) co_yield NextFrame{};
      };
      const RoutineHandle routine = owner.Start(endless(inside, &owner, each.act));
      Frame();
      if (!inside) each.act(owner);
      EXPECT_EQ(routine.Ended(), each.ends);
      Frame();
    }
  }
}

TEST_F(RoutinesTest, NothingStartsOnAnInactiveObject) {
  SceneObject& object = NewObject("Sleeper");
  Component& owner = object.Add<Component>();
  object.SetActive(false);
  // The caller gets a handle that has already ended, and the log names the object.
  EXPECT_TRUE(owner.Start(say("never", 1)).Ended());
  log.Expect(LogKind::Error, "Sleeper is inactive");
  EXPECT_TRUE(said.empty());
}

TEST_F(RoutinesTest, TheClockJumpsToWhatWaitsNext) {
  loop.After(3600, [&] { said.push_back("an hour"); });
  // At half speed, 900 s of game time take 1,800 s, so this comes before the hour although it was
  // started after it.
  loop.Start(nullptr, sayAfter(Seconds{900}, "a quarter of play"));
  // The cancelled call is neither made nor waited for.
  loop.After(10, [&] { said.push_back("cancelled"); }).Stop();
  loop.Time().SetTimeScale(0.5);
  ASSERT_TRUE(loop.RunUntil([&] { return said.size() == 2; }));
  EXPECT_THAT(said, ElementsAre("a quarter of play", "an hour"));
  EXPECT_EQ(loop.Time().UnscaledTime(), 3600);
  // The clock leaps from one due time to the next, so an hour takes a handful of frames instead of
  // thousands.
  EXPECT_LE(loop.Time().FrameCount(), 4);
  EXPECT_FALSE(loop.RunUntil([] { return false; })) << "nothing is left that could change the answer";
}

TEST_F(RoutinesTest, AHeldClockWaitsForOtherThreads) {
  // The thread needs much less time than this. But if the simulated clock jumped ahead, the time-out would come first.
  const RoutineHandle timeOut = loop.After(60, [&] { said.push_back("timed out"); });
  Subscription hold = loop.HoldClock();
  std::thread worker([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // The thread doesn't touch the list itself. Posted work runs within the loop, so no lock is
    // needed.
    loop.Post([&] { said.push_back("done"); });
  });
  // Either text ends this wait, so only the check of the list below tells which came first.
  EXPECT_TRUE(loop.RunUntil([&] { return !said.empty(); }));
  worker.join();
  EXPECT_THAT(said, ElementsAre("done"));
  EXPECT_LT(loop.Time().RealTime(), 60);
}

TEST_F(RoutinesTest, FailingWorkStopsNobodyElse) {
  loop.Post([] { throw std::runtime_error("posted"); });
  loop.Post([&] { said.push_back("posted"); });
  // Each failing call comes before a working one of the same kind, which must still run in this
  // frame.
  loop.After(0, [] { throw std::runtime_error("later"); });
  loop.After(0, [&] { said.push_back("later"); });
  Frame();
  EXPECT_THAT(said, ElementsAre("posted", "later"));
  log.Expect(LogKind::Exception, "posted");
  log.Expect(LogKind::Exception, "later");
}

TEST(Loop, ItsEndFreesWhatRuns) {
  const auto guard = std::make_shared<int>();
  {
    Loop loop(Clock::Kind::Simulated);
    // Even a parameter without a name is copied into the coroutine, so each routine that still
    // exists adds one to the count.
    const auto hold = [](std::shared_ptr<int>, Wait wait) -> Steps<Wait> { co_yield wait; };
    const RoutineHandle first = loop.Start(nullptr, hold(guard, Seconds{5}));
    loop.Start(nullptr, hold(guard, first));
    loop.Start(nullptr, hold(guard, EndOfFrame{}));
    Component& owner = loop.AllScenes().Active().Create("Object").Add<Component>();
    owner.Start(hold(guard, NextFrame{}));
    // One reference is held here and four by the routines, one of which belongs to a component.
    EXPECT_EQ(guard.use_count(), 5);
  }
  // The loop has gone with its block and freed the steps in the middle of their waits.
  EXPECT_EQ(guard.use_count(), 1);
}

}  // namespace
}  // namespace runtime
