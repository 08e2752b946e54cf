#pragma once

#include <deque>
#include <memory>
#include <string>
#include <utility>

#include "client/core/app/game_managers.h"
#include "client/shell/shell.h"
#include "foundation/analytics/analytics.h"

namespace client::shell {

// Sends events to the collector in their order, each in a request of its own. If a request fails, its event is lost.
// While this component exists, it is the manager of AnalyticsSingleton. Nothing is sent unless the configuration names
// a collector.
class AnalyticsManager final : public Component, public IAnalyticsManager, public IGameManager {
 public:
  // Events wait until there are this many, or until the window loses the focus.
  int analyticsToBundleCount = 1;

  // Logs an event, and returns it: AnalyticsManager::Log<AnalyticsSceneChangeStart>("Menus", "Playmat"). While
  // the manager isn't Enabled(), no event is created, and the result is nullptr.
  template <class Message, class... Arguments>
  static std::shared_ptr<Message> Log(Arguments&&... arguments) {
    IAnalyticsManager& manager = AnalyticsSingleton::GetManager();
    if (!manager.Enabled()) return nullptr;
    const auto message = std::make_shared<Message>(std::forward<Arguments>(arguments)...);
    manager.LogAnalyticsMessage(message);
    return message;
  }

  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override;
  bool Enabled() const override;
  std::string URL() const override;
  std::string Game() const override;

  RECORD(AnalyticsManager);

 private:
  void onAwake() override;
  void onStart() override;
  void onDestroy() override;
  void drain();
  Steps<Wait> sendPending();

  std::deque<std::shared_ptr<IAnalyticsMessage>> pending;
  RoutineHandle sending;
  Subscription focus;
  Subscription memoryWarnings;
};

}  // namespace client::shell
