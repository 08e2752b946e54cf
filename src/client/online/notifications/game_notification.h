#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/core/events/event_bus.h"
#include "client/online/online.h"
#include "foundation/messages/message.h"
#include "foundation/util/enum_names.h"

namespace client::online {

// The numbers differ from those of NotificationTypes: never cast one into the other.
VORN_ENUM(NotificationBehavior, Unknown, AutoAcknowledge, NoPopup, Normal);

// A notification that is shown on this device. Whoever wants to know what becomes of it listens to it on the event bus.
class GameNotification {
 public:
  struct ConsumeEvent : KVLEvent {
    DESCRIBED(ConsumeEvent);
  };
  struct ActivateEvent : KVLEvent {
    DESCRIBED(ActivateEvent);
  };

  GameNotification(Guid id, std::string title, std::string text, NotificationBehavior behaviorType)
      : ID(id), Title(std::move(title)), Text(std::move(text)), BehaviorType(behaviorType) {}

  // Each sends its event the first time, whatever the other has done.
  void Consume();
  void Activate();
  bool Consumed() const { return consumed; }
  bool Activated() const { return activated; }

  Guid ID;
  std::string Title;
  std::string Text;
  NotificationBehavior BehaviorType;

 private:
  bool consumed = false;
  bool activated = false;
};

// The base of messages that are shown as such a notification.
struct NetworkNotificationMessage : NetworkMessageEvent {
  // It doesn't travel: whoever shows the message sets it.
  std::shared_ptr<GameNotification> notification;
  NotificationBehavior behaviorType = NotificationBehavior::Unknown;

  // Throws without a notification.
  void Consume() const;
  DESCRIBED(NetworkNotificationMessage);

 protected:
  NetworkNotificationMessage() = default;
};

}  // namespace client::online
