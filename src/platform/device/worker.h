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

// Work on a thread of its own, for what would hold up a frame: reading, writing and hashing large files. It must not
// touch anything that belongs to the main loop but Loop::Post() and the log.
//
//   auto hash = std::make_shared<std::string>();
//   Worker worker([=](Worker::Job& job) { *hash = hashFile(path, job); });
//   co_yield worker.Finished();
//   use(*hash);
class Worker {
 public:
  // The work's own view.
  class Job {
   public:
    // Work that takes long looks at this often, and ends early when it is true.
    bool Cancelled() const { return stop.stop_requested(); }

   private:
    friend class Worker;
    std::stop_token stop;
    std::atomic<bool> done = false;
    std::exception_ptr failure;
  };

  explicit Worker(std::function<void(Job&)> work);
  // Cancels the work, and waits for its end. The loop must still be there.
  ~Worker() = default;

  // Once done, all that the work has written can be read.
  bool Done() const { return job->done; }
  Until Finished() const {
    return {[job = job] { return job->done.load(); }};
  }
  // Waits for the end within this call.
  void Join() {
    if (thread.joinable()) thread.join();
  }
  // What the work threw, if it did; to be asked once it is done.
  std::exception_ptr Failure() const { return job->failure; }

  // Whether there is one whose end the loop hasn't seen yet.
  static bool AnyAtWork();

 private:
  std::shared_ptr<Job> job;
  std::jthread thread;
};

}  // namespace platform
