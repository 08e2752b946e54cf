#include "platform/device/worker.h"

#include <SDL.h>

#include <utility>

#include "runtime/loop.h"

namespace platform {
namespace {

// Held by each that is at work.
const Subscription& atWork() {
  static const Subscription mark = std::make_shared<char>();
  return mark;
}

}  // namespace

Worker::Worker(std::function<void(Job&)> work) : job(std::make_shared<Job>()) {
  Loop& loop = Loop::Main();
  std::pair hold(loop.HoldClock(), atWork());
  thread = std::jthread([job = job, work = std::move(work), &loop, hold](std::stop_token stop) mutable {
    job->stop = std::move(stop);
    try {
      work(*job);
    } catch (...) {
      job->failure = std::current_exception();
    }
    // SDL keeps its last error for each thread, and frees it only for threads of its own.
    SDL_TLSCleanup();
    job->done = true;
    // Wakes the loop, which lets its clock go only in the frame that can see the end.
    loop.Post([hold = std::move(hold)] {});
  });
}

bool Worker::AnyAtWork() { return atWork().use_count() > 1; }

}  // namespace platform
