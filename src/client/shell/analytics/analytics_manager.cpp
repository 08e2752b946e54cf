/*
 * Queues analytics messages and posts them one after another from a coroutine. A logged message
 * goes to the back of `pending`; a full bundle or the loss of focus calls drain(), which starts
 * sendPending() unless a run is still going. That run loops until the queue is empty, so it also
 * takes messages that arrive while it waits for a request.
 */
#include "client/shell/analytics/analytics_manager.h"

#include "client/core/app/memory.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/net/http.h"

namespace client::shell {

void AnalyticsManager::onAwake() {
  // The manager belongs to its object, and not to this pointer.
  AnalyticsSingleton::SetAnalytics(std::shared_ptr<IAnalyticsManager>(this, [](IAnalyticsManager*) {}));
}

void AnalyticsManager::onStart() {
  focus = Platform::Main().OnFocus.Listen([this](bool focused) {
    // Log() returns nullptr while the manager is disabled, so drain() runs here just when the end
    // event was queued. It sends even an incomplete bundle.
    if (!focused && Log<AnalyticsApplicationEnd>()) drain();
  });
  if (MemoryWatchdog* watchdog = Finder::TryFind<MemoryWatchdog>())
    memoryWarnings = watchdog->OnPostMemoryWarning.Listen([](MemoryWatchdog::MemoryCleanupEvent cleanup) {
      Log<MemoryWarningAnalyticsEvent>(cleanup.MemoryBefore, cleanup.MemoryAfter);
    });
}

void AnalyticsManager::onDestroy() {
  // Another manager may have registered itself since onAwake(), and its registration must survive
  // this one's end.
  if (&AnalyticsSingleton::GetManager() == this) AnalyticsSingleton::SetAnalytics(nullptr);
  focus.reset();
  memoryWarnings.reset();
}

bool AnalyticsManager::Enabled() const { return Prefs().AnalyticsEnabled.Get() && !URL().empty(); }
std::string AnalyticsManager::URL() const { return Prefs().AnalyticsURL.Get(); }
std::string AnalyticsManager::Game() const { return Prefs().AnalyticsGame.Get(); }

void AnalyticsManager::LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) {
  if (!Enabled()) return;
  pending.push_back(std::move(message));
  if (std::ssize(pending) >= analyticsToBundleCount) drain();
}

void AnalyticsManager::drain() {
  // A second run beside the first would have two requests under way at once, and events could
  // arrive out of order.
  if (sending.Ended()) sending = Start(sendPending());
}

Steps<Wait> AnalyticsManager::sendPending() {
  while (!pending.empty()) {
    const std::shared_ptr<IAnalyticsMessage> message = std::move(pending.front());
    pending.pop_front();
    // The message has already left the queue, so in forced offline mode it is dropped and not kept
    // for later.
    if (Prefs().ForceAnalyticsOffline.Get()) continue;
    const HttpTransfer transfer({.method = "POST",
                                 .address = message->URL(*this),
                                 .headers = {{"Content-Type", "application/json"}},
                                 .body = message->Body(*this),
                                 .timeout = 30});
    co_yield transfer.Finished();
  }
}

DESCRIBE_RECORD(AnalyticsManager, void, MEMBER(analyticsToBundleCount, "analyticsToBundleCount"))

}  // namespace client::shell
