/*
 * Checks that a job on another thread lets the loop go on, wakes it at its end, can be cancelled
 * and hands over its exception.
 */
#include "platform/device/worker.h"

#include <stdexcept>
#include <thread>

#include "runtime/loop_test.h"

namespace platform {
namespace {

class WorkerTest : public runtime::LoopTest {};

using namespace std::chrono_literals;

TEST_F(WorkerTest, ARoutineWaitsForItWithoutHoldingUpFrames) {
  const auto result = std::make_shared<int>(0);
  // Atomic because the loop's thread counts while the job's thread reads.
  std::atomic<int> framesMeanwhile = 0;
  const Subscription counting = loop.OnInput.Listen([&] { ++framesMeanwhile; });
  // What the routine needs is passed as parameters, which are copied into the coroutine and last
  // as long as it does.
  auto routine = [](std::shared_ptr<int> result, std::atomic<int>* frames) -> Steps<Wait> {
    Worker worker([result, frames](Worker::Job& job) {
      // It would never end if no frames went by.
      while (*frames < 3 && !job.Cancelled()) std::this_thread::sleep_for(50ms);
      *result = 42;
    });
    co_yield worker.Finished();
  };
  const RoutineHandle handle = loop.Start(nullptr, routine(result, &framesMeanwhile));
  // The clock doesn't jump ahead to this limit while the job runs.
  EXPECT_TRUE(loop.RunUntil([&] { return handle.Ended(); }, 20));
  handle.Stop();
  EXPECT_EQ(*result, 42);
}

TEST_F(WorkerTest, ALoopThatNothingElseKeepsBusyWakesAtItsEnd) {
  const Worker worker([](Worker::Job&) { std::this_thread::sleep_for(20ms); });
  EXPECT_TRUE(loop.RunUntil([] { return !Worker::AnyAtWork(); }, 60));
  EXPECT_TRUE(worker.Done());
  // The loop must wake when the job ends, not run on to the limit of 60.
  EXPECT_LT(loop.Time().RealTime(), 30);
}

TEST_F(WorkerTest, DroppingItCancelsTheWork) {
  bool cancelled = false;
  {
    const Worker worker([&](Worker::Job& job) {
      while (!job.Cancelled()) std::this_thread::sleep_for(1ms);
      cancelled = true;
    });
  }
  // The job writes to a local variable, so the destructor must wait for it to end and not merely
  // ask it to.
  EXPECT_TRUE(cancelled);
}

TEST_F(WorkerTest, WhatTheWorkThrowsIsKept) {
  const Worker worker([](Worker::Job&) { throw std::runtime_error("no such file"); });
  // An assertion, since rethrowing needs an exception that is there only after the job has failed.
  ASSERT_TRUE(loop.RunUntil([&] { return worker.Done(); }, 60));
  EXPECT_THROW(std::rethrow_exception(worker.Failure()), std::runtime_error);
}

}  // namespace
}  // namespace platform
