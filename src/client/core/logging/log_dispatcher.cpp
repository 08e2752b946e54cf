/*
 * Moves log entries from the threads that log them to listeners on the main thread. The callback
 * that LogInbox registers stores entries under a lock. LogDispatcher takes them all once a frame,
 * lets the processors change their kind, and then raises the event. The inbox and its callback
 * share one Waiting object, which stays alive until both have let go of it.
 */
#include "client/core/logging/log_dispatcher.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>
#include <utility>

#include "runtime/scene_object.h"

namespace client::core {

struct LogInbox::Waiting {
  std::mutex lock;
  std::vector<LogEntry> entries;
  // The thread whose entries are dropped. The default id belongs to no running thread.
  std::atomic<std::thread::id> ignored;
};

LogInbox::LogInbox(std::size_t limit) : waiting(std::make_shared<Waiting>()) {
  listening = ListenToLog([waiting = waiting, limit](const LogEntry& entry) {
    if (waiting->ignored == std::this_thread::get_id()) return;
    const std::lock_guard guard(waiting->lock);
    std::vector<LogEntry>& entries = waiting->entries;
    entries.push_back(entry);
    // With a limit of 2, a third warning removes the oldest warning, but two errors and one
    // warning all stay.
    if (entries.size() > limit && std::cmp_greater(std::ranges::count(entries, entry.Kind, &LogEntry::Kind), limit))
      entries.erase(std::ranges::find(entries, entry.Kind, &LogEntry::Kind));
  });
}

std::vector<LogEntry> LogInbox::Take() {
  const std::lock_guard guard(waiting->lock);
  return std::exchange(waiting->entries, {});
}

void LogInbox::Ignoring(const std::function<void()>& work) {
  waiting->ignored = std::this_thread::get_id();
  CatchAndLog(work);
  waiting->ignored = std::thread::id();
}

void LogDispatcher::onAwake() {
  inbox.emplace();
  for (LogProcessor* processor : Object().FindAll<LogProcessor>()) processors.emplace_back(processor);
}

// Entries that a listener logs are dispatched in the next frame. Otherwise, a listener that logs something for every
// entry would keep this loop running forever.
void LogDispatcher::onUpdate() {
  for (LogEntry& entry : inbox->Take())
    CatchAndLog(
        [&] {
          for (const Ref<LogProcessor>& processor : processors)
            if (processor) processor->ProcessLog(entry.Text, entry.StackTrace, entry.Kind);
          OnLogMessageReceived.Raise(entry);
        },
        this);
}

DESCRIBE_RECORD(LogDispatcher, void)

}  // namespace client::core
