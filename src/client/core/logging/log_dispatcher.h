#pragma once

#include <cstddef>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "runtime/component.h"
#include "runtime/log.h"

namespace runtime {
VORN_ENUM_NAMES(LogKind, Error, Assert, Warning, Log, Exception);
}

namespace client::core {

constexpr bool IsFailure(LogKind kind) {
  return kind == LogKind::Error || kind == LogKind::Assert || kind == LogKind::Exception;
}

// Collects the log entries of all threads while it exists.
class LogInbox {
 public:
  // Keeps at most `limit` entries of each kind, and drops the oldest ones.
  explicit LogInbox(std::size_t limit = std::numeric_limits<std::size_t>::max());

  // Returns the entries that were logged since the last call, the oldest first.
  std::vector<LogEntry> Take();
  // Calls `work`. What this thread logs during the call isn't collected. An exception from `work` is logged, but not
  // collected either.
  void Ignoring(const std::function<void()>& work);

 private:
  // The collected entries, shared with the log listener, which another thread may still be running when the inbox is
  // destroyed.
  struct Waiting;
  std::shared_ptr<Waiting> waiting;
  Subscription listening;
};

// Gets each entry before the listeners of the LogDispatcher on the same object do, and may change its kind.
class LogProcessor : public Component {
 public:
  virtual void ProcessLog(const std::string& text, const std::string& stackTrace, LogKind& kind) = 0;
};

// Passes all log entries to its listeners, on the main thread and once a frame.
class LogDispatcher final : public Component {
 public:
  runtime::Event<const LogEntry&> OnLogMessageReceived;

  RECORD(LogDispatcher);

 private:
  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override { inbox.reset(); }

  std::optional<LogInbox> inbox;
  std::vector<Ref<LogProcessor>> processors;
};

}  // namespace client::core
