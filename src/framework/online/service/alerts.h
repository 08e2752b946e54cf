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

// Messages that the game server shows to the user once. It doesn't keep them, unlike the notifications in notices.h.

namespace framework::online {

VORN_ENUM(NotificationType, Unknown, AutoAcknowledge, NoPopup, Normal);

// A message to the user. Raises ActivateEvent when the user accepts it, and ConsumeEvent when it needn't be shown any
// longer, each at most once.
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

  // Marks `notification` as dealt with. Throws if it is nullptr.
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

// A message that has to be shown to the user.
class Alert {
 public:
  virtual ~Alert() = default;

  // The text, and the label of the button.
  LocalizableTextVariables Message, Confirm;

  virtual void Confirmed() = 0;
  virtual void Dismissed() = 0;
};

// The service that keeps alerts until there is a screen for them. Dequeue() and Peek() throw while it is empty.
class AlertQueue final : public DataProvider {
 public:
  std::shared_ptr<Alert> Dequeue();
  const std::shared_ptr<Alert>& Peek() const { return queue.at(0); }
  // Does nothing if too many alerts are waiting already.
  void Enqueue(std::shared_ptr<Alert> alert);
  std::size_t Count() const { return queue.size(); }

  RECORD(AlertQueue);

 private:
  std::deque<std::shared_ptr<Alert>> queue;
};

}  // namespace framework::online
