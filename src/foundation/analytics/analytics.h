#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/json/value.h"

// Events that the program reports, so that somebody can study how it is used.
namespace foundation {

class IAnalyticsManager;

// An event. URL() returns where it is sent, and Body() what is sent; both are called when the event is sent.
class IAnalyticsMessage {
 public:
  virtual ~IAnalyticsMessage() = default;
  virtual std::string URL(const IAnalyticsManager& manager) = 0;
  virtual std::string Body(const IAnalyticsManager& manager) = 0;

 protected:
  // The Base64 form of a text, with its padding.
  static std::string EncodeTo64(std::string_view text);
};

// Sends events.
class IAnalyticsManager {
 public:
  virtual ~IAnalyticsManager() = default;
  virtual void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) = 0;
  virtual bool Enabled() const = 0;
  // Where events go.
  virtual std::string URL() const = 0;
  // The name of the game from which the events come.
  virtual std::string Game() const = 0;
};

// An event with a name and some values.
class BaseAnalyticsMessage : public IAnalyticsMessage {
 public:
  BaseAnalyticsMessage(std::string eventName, std::optional<Value::Map> data)
      : eventName(std::move(eventName)), data(std::move(data)) {}

  std::string URL(const IAnalyticsManager& manager) override { return manager.URL(); }
  // Returns the values as JSON, with "eventName" and "game" added if they are missing. Returns an empty text if there
  // is no `data`.
  std::string Body(const IAnalyticsManager& manager) override;

  std::string eventName;

 protected:
  std::optional<Value::Map> data;
};

// The IAnalyticsManager that the whole program uses. Until SetAnalytics() is called, events are dropped.
namespace AnalyticsSingleton {

IAnalyticsManager& GetManager();
void SetAnalytics(std::shared_ptr<IAnalyticsManager> manager);

}  // namespace AnalyticsSingleton

}  // namespace foundation
