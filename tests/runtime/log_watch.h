#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <mutex>
#include <string_view>
#include <vector>

#include "runtime/log.h"

namespace runtime {

// Records the log instead of printing it, for as long as it exists. Its destructor fails the test for every error,
// assert or exception that wasn't expected, so a test only needs to create one.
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

  // Returns the entries that were written and not yet taken, in order.
  std::vector<LogEntry> Entries() {
    const std::lock_guard guard(lock);
    return entries;
  }

  // Returns the same entries as Entries(), and removes them, so that they count as expected.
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
