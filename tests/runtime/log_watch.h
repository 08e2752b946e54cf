#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <mutex>
#include <string_view>
#include <vector>

#include "runtime/log.h"

namespace runtime {

// Records the log instead of printing it, for as long as it lives. At its end the test fails for every error, assert or
// exception that was not expected: a test that only holds one has the log watched.
//
//   LogWatch log;
//   Finder::FindOrThrow<Missing>();
//   log.Expect(LogKind::Error, "Could not find Missing");
class LogWatch {
 public:
  LogWatch() { SetLogToStderr(false); }
  ~LogWatch() {
    SetLogToStderr(true);
    for (const LogEntry& entry : Entries())
      if (entry.Kind != LogKind::Log && entry.Kind != LogKind::Warning)
        ADD_FAILURE() << "Unexpected in the log: " << entry.Text << " [" << entry.Context << "]";
  }

  // Takes the oldest entry of this kind that contains the text, and fails if there is none.
  void Expect(LogKind kind, std::string_view text) {
    const std::lock_guard guard(lock);
    const auto found = std::ranges::find_if(entries, [&](const LogEntry& entry) {
      return entry.Kind == kind && entry.Text.find(text) != std::string::npos;
    });
    if (found == entries.end())
      ADD_FAILURE() << "Not in the log: " << text;
    else
      entries.erase(found);
  }

  // What was written and not yet taken, in order.
  std::vector<LogEntry> Entries() {
    const std::lock_guard guard(lock);
    return entries;
  }

  // What Entries() had, which then counts as expected.
  std::vector<LogEntry> TakeAll() {
    const std::lock_guard guard(lock);
    return std::exchange(entries, {});
  }

 private:
  std::mutex lock;
  std::vector<LogEntry> entries;
  Subscription subscription = ListenToLog([this](const LogEntry& entry) {
    const std::lock_guard guard(lock);
    entries.push_back(entry);
  });
};

}  // namespace runtime
