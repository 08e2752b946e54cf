#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace platform {

// The machine's other cores, for work that a frame waits for. Their threads start when they are first needed.
class ThreadPool {
 public:
  // Calls `work`, which must not throw, for each number below `count`, and returns when all calls have. The caller
  // works too: a thread that the system keeps waiting holds up only the call that it has begun.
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
