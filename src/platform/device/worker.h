#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <stop_token>
#include <thread>

#include "platform/platform.h"
#include "runtime/event.h"
#include "runtime/wait.h"

namespace platform {

// Runs a function on its own thread, for work that would hold up a frame: reading, writing and hashing large files. Of
// all that belongs to the main loop, the function may only use Loop::Post() and the log.
//
//   auto hash = std::make_shared<std::string>();
//   Worker worker([=](Worker::Job& job) { *hash = hashFile(path, job); });
//   co_yield worker.Finished();
//   use(*hash);
class Worker {
 public:
  // Passed to the function that does the work.
  class Job {
   public:
    // Returns whether the work should end early. Functions that take long have to check this often.
    bool Cancelled() const { return stop.stop_requested(); }

   private:
    friend class Worker;
    std::stop_token stop;
    std::atomic<bool> done = false;
    std::exception_ptr failure;
  };

  explicit Worker(std::function<void(Job&)> work);
  // Cancels the work, and waits for its end. The main loop must still exist.
  ~Worker() = default;

  // Returns whether the work has ended. From then on, everything that it has written can be read.
  bool Done() const { return job->done; }
  Until Finished() const {
    return {[job = job] { return job->done.load(); }};
  }
  // Blocks until the work has ended.
  void Join() {
    if (thread.joinable()) thread.join();
  }
  // Returns the exception that the work threw, or nullptr. Only call this when Done() is true.
  std::exception_ptr Failure() const { return job->failure; }

  // Returns whether any worker is busy. A worker counts as busy until the main loop has run a frame after the end of
  // its work.
  static bool AnyAtWork();

 private:
  std::shared_ptr<Job> job;
  std::jthread thread;
};

}  // namespace platform
