#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace platform {

// Runs work on up to 16 cores while a frame waits for it. The threads start when they are first needed.
class ThreadPool {
 public:
  // Calls `work`, which must not throw, for each number below `count`, and returns when all calls are done. The calling
  // thread works, too. Each thread takes the next number when it is free, so a thread that the system interrupts delays
  // only a single call.
  void ParallelFor(int count, const std::function<void(int)>& work);

 private:
  void workWhileThereIsAny(std::unique_lock<std::mutex>& lock);

  std::mutex mutex;
  std::condition_variable_any begun;
  std::condition_variable ended;
  const std::function<void(int)>* job = nullptr;
  int unclaimed = 0;
  int unfinished = 0;
  std::vector<std::jthread> threads;
};

}  // namespace platform
