#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>

#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// Implemented by the service that knows the latency of the network connection. Error reports include it.
class INetworkLatency {
 public:
  virtual ~INetworkLatency() = default;
  // In milliseconds; -1 while it isn't known.
  virtual int LatencyAverage() const = 0;
};

// The service that reports the errors and exceptions in the log. An error that keeps coming is reported once, and again
// only after it hasn't occurred for more than five seconds.
class ClientErrorReporter final : public Component {
 public:
  struct Report {
    std::string errorMessage;
    std::string stackTrace;
    // The active scene, the latency, and the running and pending commands.
    std::string additionalInfo;
  };

  // Calls `handler` on the main thread for each report, while the returned Subscription exists. If the handler throws,
  // the other handlers are still called. Errors that occur in a handler aren't reported.
  [[nodiscard]] Subscription RegisterErrorHandler(std::function<void(const Report&)> handler);

  RECORD(ClientErrorReporter);

 private:
  void onAwake() override { inbox.emplace(); }
  void onUpdate() override;
  void onDestroy() override { inbox.reset(); }

  std::optional<LogInbox> inbox;
  Event<const Report&> onReport;
  // When each error was last logged, by its message and stack trace.
  std::map<std::pair<std::string, std::string>, double> lastOccurence;
};

}  // namespace client::core
