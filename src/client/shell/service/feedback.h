#pragma once

#include <string>

#include "client/online/web/change_request.h"
#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "foundation/json/value.h"

namespace client::shell {

// A message from a player to those who run the service.
struct Feedback {
  std::string text;
  // "Feedback", or "UserReport" for a report about another player.
  std::string type = "Feedback";
  // Only used while nobody is signed in. May be empty.
  std::string email;
  bool sendLogs = false;
  // Additional entries at the beginning of the report, such as "userreported" with the name of a reported player.
  Value::Map additionalData;

  // Allows converting feedback to JSON, which is used to store unsent feedback. Only `text`, `email` and `sendLogs` are
  // converted, because the user enters only these in the form.
  RECORD(Feedback);
};

// Posts feedback, together with what is known about the device and the account. It shows nothing to the player. Its
// status says whether the feedback has arrived.
class SendFeedback final : public ChangeRequest {
 public:
  explicit SendFeedback(Feedback feedback);

 private:
  Steps<Wait> send() override;

  const Feedback feedback;
};

}  // namespace client::shell
