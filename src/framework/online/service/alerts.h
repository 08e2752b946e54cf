#pragma once

#include <cstddef>
#include <deque>
#include <memory>
#include <string>

#include "client/core/data/data_provider.h"
#include "client/core/events/event_bus.h"
#include "foundation/ids/typed_id.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/message.h"
#include "foundation/util/enum_names.h"
#include "framework/online/online.h"

// What the game server tells the user once, beside the notifications that it keeps.

namespace framework::online {

VORN_ENUM(NotificationType, Unknown, AutoAcknowledge, NoPopup, Normal);

// It tells its listeners when the user has followed it, and when it is done with. Each happens once at most.
class GameNotification final : public Object {
 public:
  struct ConsumeEvent : KVLEvent {
    DESCRIBED(ConsumeEvent);
  };
  struct ActivateEvent : KVLEvent {
    DESCRIBED(ActivateEvent);
  };

  Guid id;
  std::string title, text;

  void Consume();
  void Activate();
  bool Consumed() const { return consumed; }
  bool Activated() const { return activated; }

  DESCRIBED(GameNotification);

 private:
  bool consumed = false, activated = false;
};

struct NetworkNotificationMessage : NetworkMessageEvent {
  std::shared_ptr<GameNotification> notification;
  NotificationType behaviorType = NotificationType::Unknown;

  // Throws where it carries none.
  void Consume() const;

  DESCRIBED(NetworkNotificationMessage);

 protected:
  NetworkNotificationMessage() = default;
};

using ScenarioID = ID<struct ScenarioIDKind>;

// The server suggests a scenario to play.
struct ScenarioSuggested final : NetworkNotificationMessage {
  ScenarioID scenarioID;

  DESCRIBED(ScenarioSuggested);
};

// Something that the user has to see.
class Alert {
 public:
  virtual ~Alert() = default;

  // The text, and what stands on the button.
  LocalizableTextVariables Message, Confirm;

  virtual void Confirmed() = 0;
  virtual void Dismissed() = 0;
};

// The service that keeps alerts until there is a screen for them. The first two throw while it is empty.
class AlertQueue final : public DataProvider {
 public:
  std::shared_ptr<Alert> Dequeue();
  const std::shared_ptr<Alert>& Peek() const { return queue.at(0); }
  // A server that sends too many isn't heard any more.
  void Enqueue(std::shared_ptr<Alert> alert);
  std::size_t Count() const { return queue.size(); }

  RECORD(AlertQueue);

 private:
  std::deque<std::shared_ptr<Alert>> queue;
};

}  // namespace framework::online
