#include "platform/device/worker.h"

#include <SDL.h>

#include <utility>

#include "runtime/loop.h"

namespace platform {
namespace {

// Each worker holds a copy of this. The copy is released in the first frame after the work has ended. AnyAtWork()
// counts the copies.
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
    // SDL keeps its last error for each thread, but frees it by itself only for threads that SDL has started.
    SDL_TLSCleanup();
    job->done = true;
    // Makes the loop run a frame, in which others can notice that the work has ended. `hold` is kept until then,
    // because it stops a simulated clock from jumping ahead.
    loop.Post([hold = std::move(hold)] {});
  });
}

bool Worker::AnyAtWork() { return atWork().use_count() > 1; }

}  // namespace platform
