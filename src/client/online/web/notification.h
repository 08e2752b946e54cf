#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/online/online.h"
#include "foundation/messages/message.h"
#include "foundation/util/enum_names.h"

namespace client::online {

VORN_ENUM(NotificationTypes, Normal, AutoAcknowledge, NoPopup);

// Shown: it was presented to the user, but isn't answered yet. TurnedDown: the user doesn't want to play this turn, so
// other notifications about the same turn aren't shown. Visited: the user has seen the table of its game since.
enum class NoticeState { New, Shown, TurnedDown, Answered, Visited };

// Something that the service keeps for the player until it is acknowledged: a turn is ready, a match was found.
class Notification final : public NetworkMessageEvent {
 public:
  Notification() = default;
  Notification(foundation::NotificationID id, NotificationTypes type, std::string rawPayload);

  foundation::NotificationID NotificationID;
  std::optional<NotificationTypes> NotificationType;

  // The state on this device, and when the notification was last shown. Neither is sent or received.
  NoticeState State = NoticeState::New;
  double ShownAt = 0;
  bool IsAnswered() const { return State > NoticeState::Shown; }

  // Returns the message that the notification carries, as JSON text.
  const std::string& RawPayload() const { return rawPayload; }
  // Returns the message in RawPayload(), or nullptr if this client doesn't know it.
  const std::shared_ptr<NetworkMessageEvent>& Payload() const { return payload; }
  // Like Payload(), but returns nullptr if the message isn't a T.
  template <class T>
  std::shared_ptr<T> PayloadAs() const {
    return std::dynamic_pointer_cast<T>(payload);
  }

  DESCRIBED(Notification);

 private:
  void setRawPayload(std::string text);

  std::string rawPayload;
  std::shared_ptr<NetworkMessageEvent> payload;
};
using NotificationPtr = std::shared_ptr<Notification>;

}  // namespace client::online
