#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/engine.h"
#include "foundation/analytics/analytics.h"

namespace engine {

// Posts events to a web address. Each call only returns when its event has been posted.
class ServerAnalyticsManager : public IAnalyticsManager {
 public:
  // Sends a POST request and waits for the end of the response. Throws when that fails.
  using Post = std::function<void(const std::string& url, const std::string& contentType, const std::string& body)>;

  ServerAnalyticsManager(std::string url, std::string game, Post post)
      : url(std::move(url)), game(std::move(game)), post(std::move(post)) {}

  // Posts an event. If that fails, the error is logged, and the event is lost.
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override;
  bool Enabled() const override { return true; }
  std::string URL() const override { return url; }
  std::string Game() const override { return game; }

 private:
  std::string url;
  std::string game;
  Post post;
};

}  // namespace engine
