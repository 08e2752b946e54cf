/*
 * Checks how the clock turns passing time into game time, frame times, wall time and ticks. The
 * fixture tests move a simulated clock by hand, while some others let a loop run on the machine's
 * time. Clock::Main() is shared: it follows a living loop, and the machine where there is none.
 */
#include "runtime/clock.h"

#include <chrono>
#include <thread>

#include "runtime/loop_test.h"
#include "runtime/ticks.h"

namespace runtime {
namespace {

class ClockTest : public LoopTest {};

TEST_F(ClockTest, GameTimeFollowsTheScaleAndStandsStillWithinAFrame) {
  Clock& clock = loop.Time();
  Frame(0.5);
  // Advancing without a frame moves only the real time, to 0.75. The other two wait for the next
  // frame.
  clock.Advance(0.25);
  EXPECT_EQ(clock.Time(), 0.5);
  EXPECT_EQ(clock.UnscaledTime(), 0.5);
  EXPECT_EQ(clock.RealTime(), 0.75);

  clock.SetTimeScale(2);
  // The 0.25 s from before count too: 0.25 + 0.75 = 1 s unscaled, doubled to 2, so game time is
  // 0.5 + 2 = 2.5.
  Frame(0.75);
  EXPECT_EQ(clock.DeltaTime(), 2);
  EXPECT_EQ(clock.UnscaledDeltaTime(), 1);
  EXPECT_EQ(clock.Time(), 2.5);

  // Pace and scale multiply, so one second gives 1 * 2 * 1.5 = 3.
  clock.SetPace(1.5);
  Frame(1);
  EXPECT_EQ(clock.DeltaTime(), 3);

  clock.SetTimeScale(0);
  Frame(1);
  EXPECT_EQ(clock.Time(), 5.5);
  EXPECT_EQ(clock.UnscaledTime(), 3.5);
  EXPECT_EQ(clock.FrameCount(), 4);
}

TEST_F(ClockTest, TenthsOfASecondAddUpExactly) {
  // Adding 0.1 ten times as a double gives slightly less than 1, so a plain sum would fail this
  // exact comparison.
  Frames(10, 0.1);
  EXPECT_EQ(loop.Time().Time(), 1.0);
}

TEST_F(ClockTest, TheWallClockCanBeFixed) {
  Clock::Main().SetWallClock(1'000, 90);
  Clock::Main().Advance(0.5);
  EXPECT_EQ(Clock::Main().UtcMilliseconds(), 1'500);
  EXPECT_EQ(Clock::Main().LocalMilliseconds(), 1'500 + 90 * 60'000);
}

TEST(Clock, OfASlowFrameOnlyAPartMovesAnimations) {
  Loop loop;
  loop.RunFrame();
  const double before = loop.Time().UnscaledTime();
  // The full 80 ms count as time, but the step handed to animations stops at 50 ms.
  std::this_thread::sleep_for(std::chrono::milliseconds(80));
  loop.RunFrame();
  EXPECT_GE(loop.Time().UnscaledTime() - before, 0.08);
  EXPECT_GE(loop.Time().FrameDuration(), 0.08);
  EXPECT_EQ(loop.Time().UnscaledDeltaTime(), 0.05);
  EXPECT_EQ(loop.Time().DeltaTime(), 0.05);
}

TEST(Clock, GameTimePassesWhereNobodyWantsFrames) {
  Loop loop;
  const auto wait = []() -> Steps<Wait> { co_yield Seconds{1.5}; };
  const RoutineHandle waiting = loop.Start(nullptr, wait());
  EXPECT_TRUE(loop.RunUntil([&] { return waiting.Ended(); }, 15));
}

TEST(Clock, WithoutALoopItIsTheMachines) {
  const std::int64_t before = Clock::Main().UtcMilliseconds();
  EXPECT_GT(before, 1'700'000'000'000);
  EXPECT_FALSE(Clock::Main().Simulated());
  const Loop loop(Clock::Kind::Simulated);
  EXPECT_LT(Clock::Main().UtcMilliseconds(), before);
}

TEST_F(ClockTest, TicksAreCountedAcrossTheirEnd) {
  // These seconds are 2,147,483,000 ms, 647 below the largest std::int32_t. Five more seconds push
  // the count past it into negative numbers, yet the difference is still 5000.
  loop.Time().Advance(2'147'483);
  const std::int32_t before = TickCount();
  loop.Time().Advance(5);
  EXPECT_LT(TickCount(), 0);
  EXPECT_EQ(TicksSince(before), 5000);
}

}  // namespace
}  // namespace runtime
