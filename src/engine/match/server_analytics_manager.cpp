/*
 * Posts analytics messages as form data. The address and body are built inside the `try`, so their
 * exceptions are logged too.
 */
#include "engine/match/server_analytics_manager.h"

#include "runtime/log.h"

namespace engine {

void ServerAnalyticsManager::LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) {
  try {
    post(message->URL(*this), "application/x-www-form-urlencoded", message->Body(*this));
  } catch (...) {
    LogError("We caught an exception when attempting to write out ServerAnalyticsManager {}",
             ExceptionText(std::current_exception()));
  }
}

}  // namespace engine
