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
  std::int64_t framesMeanwhile = 0;
  auto routine = [](std::shared_ptr<int> result, std::int64_t* frames) -> Steps<Wait> {
    const std::int64_t before = Loop::Main().Time().FrameCount();
    Worker worker([result](Worker::Job& job) {
      std::this_thread::sleep_for(100ms);
      job.SetProgress(0.5f);
      *result = 42;
    });
    co_yield worker.Finished();
    EXPECT_EQ(worker.Progress(), 0.5f);
    *frames = Loop::Main().Time().FrameCount() - before;
  };
  const RoutineHandle handle = loop.Start(nullptr, routine(result, &framesMeanwhile));
  // The clock doesn't jump over the work, however long the limit.
  EXPECT_TRUE(loop.RunUntil([&] { return handle.Ended(); }, 5));
  EXPECT_EQ(*result, 42);
  EXPECT_GT(framesMeanwhile, 2);
}

TEST_F(WorkerTest, ALoopThatNothingElseKeepsBusyWakesAtItsEnd) {
  const Worker worker([](Worker::Job&) { std::this_thread::sleep_for(20ms); });
  EXPECT_TRUE(loop.RunUntil([&] { return worker.Done(); }, 60));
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
  EXPECT_TRUE(cancelled);
}

TEST_F(WorkerTest, WhatTheWorkThrowsIsKept) {
  const Worker worker([](Worker::Job&) { throw std::runtime_error("no such file"); });
  ASSERT_TRUE(loop.RunUntil([&] { return worker.Done(); }, 60));
  EXPECT_THROW(std::rethrow_exception(worker.Failure()), std::runtime_error);
}

}  // namespace
}  // namespace platform
