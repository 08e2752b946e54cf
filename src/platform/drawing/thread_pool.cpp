/*
 * Hands out the numbers of one job from a counter under a mutex, from the highest down to 0, to
 * the calling thread and the waiting threads alike.
 */
#include "platform/drawing/thread_pool.h"

#include <algorithm>

namespace platform {

void ThreadPool::ParallelFor(int count, const std::function<void(int)>& work) {
  // More than 16 threads would only wait for the memory.
  static const unsigned cores = std::min(std::thread::hardware_concurrency(), 16u);
  while (threads.size() + 1 < cores) {
    threads.emplace_back([this](std::stop_token stop) {
      std::unique_lock lock(mutex);
      while (begun.wait(lock, stop, [this] { return unclaimed > 0; })) workWhileThereIsAny(lock);
    });
  }
  std::unique_lock lock(mutex);
  job = &work;
  unclaimed = unfinished = count;
  begun.notify_all();
  workWhileThereIsAny(lock);
  // Nothing is unclaimed by now, but other threads may still be inside `work`, which has to
  // outlive their calls.
  ended.wait(lock, [this] { return unfinished == 0; });
}

void ThreadPool::workWhileThereIsAny(std::unique_lock<std::mutex>& lock) {
  while (unclaimed > 0) {
    const int number = --unclaimed;
    lock.unlock();
    (*job)(number);
    lock.lock();
    if (--unfinished == 0) ended.notify_one();
  }
}

}  // namespace platform
