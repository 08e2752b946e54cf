#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/online/online.h"
#include "foundation/messages/message.h"
#include "foundation/util/enum_names.h"

namespace client::online {

VORN_ENUM(NotificationTypes, Normal, AutoAcknowledge, NoPopup);

// Shown: it has been brought up, and waits for an answer. A call that was turned down needn't be repeated.
enum class NoticeState { New, Shown, TurnedDown, Answered };

// Something that the service keeps for the player until it is acknowledged: a turn is ready, a match was found.
class Notification final : public NetworkMessageEvent {
 public:
  Notification() = default;
  Notification(foundation::NotificationID id, NotificationTypes type, std::string rawPayload);

  foundation::NotificationID NotificationID;
  std::optional<NotificationTypes> NotificationType;

  // What has become of it here, and when it was last brought up. Neither travels.
  NoticeState State = NoticeState::New;
  double ShownAt = 0;
  bool IsAnswered() const { return State > NoticeState::Shown; }

  // The JSON text of the message that it carries.
  const std::string& RawPayload() const { return rawPayload; }
  // That message; none when the text is no message that this client knows.
  const std::shared_ptr<NetworkMessageEvent>& Payload() const { return payload; }
  // The same, if it is a T.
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
