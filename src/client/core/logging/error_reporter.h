#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>

#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// For the service that knows how the network does: reports tell it.
class INetworkLatency {
 public:
  virtual ~INetworkLatency() = default;
  // In milliseconds; -1 while it isn't known.
  virtual int LatencyAverage() const = 0;
};

// The service that makes reports of the errors and exceptions in the log. One that keeps coming is reported once, and
// again only after it has stayed away for more than five seconds.
class ClientErrorReporter final : public Component {
 public:
  struct Report {
    std::string errorMessage;
    std::string stackTrace;
    // The scene, the latency and the commands at the time.
    std::string additionalInfo;
  };

  // The handler is called on the main thread, for as long as the answer is held. What it logs or throws makes no
  // report, and the other handlers still get theirs.
  [[nodiscard]] Subscription RegisterErrorHandler(std::function<void(const Report&)> handler);

  RECORD(ClientErrorReporter);

 private:
  void onAwake() override { inbox.emplace(); }
  void onUpdate() override;
  void onDestroy() override { inbox.reset(); }

  std::optional<LogInbox> inbox;
  Event<const Report&> onReport;
  // By message and stack trace.
  std::map<std::pair<std::string, std::string>, double> lastOccurence;
};

}  // namespace client::core
