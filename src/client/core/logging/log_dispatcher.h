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

// Collects what any thread logs, for as long as it lives.
class LogInbox {
 public:
  // Of each kind only so many wait; older ones are dropped.
  explicit LogInbox(std::size_t limit = std::numeric_limits<std::size_t>::max());

  // What has come since the last call, the oldest first.
  std::vector<LogEntry> Take();
  // Does the work; what this thread logs meanwhile isn't collected, nor what the work throws.
  void Ignoring(const std::function<void()>& work);

 private:
  // Shared with the listener: another thread may be inside it when the inbox ends.
  struct Waiting;
  std::shared_ptr<Waiting> waiting;
  Subscription listening;
};

// Sees each entry before the listeners of the LogDispatcher on its object, and may give it another kind.
class LogProcessor : public Component {
 public:
  virtual void ProcessLog(const std::string& text, const std::string& stackTrace, LogKind& kind) = 0;
};

// Brings what is logged onto the main thread, once a frame.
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
