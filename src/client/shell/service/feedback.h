#pragma once

#include <string>

#include "client/online/web/change_request.h"
#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "foundation/json/value.h"

namespace client::shell {

// What a player tells those who run the service.
struct Feedback {
  std::string text;
  // "UserReport" is one about another player.
  std::string type = "Feedback";
  // It counts only while nobody is signed in, and may be empty.
  std::string email;
  bool sendLogs = false;
  // These entries lead the report: {"userreported", name}.
  Value::Map additionalData;

  // What the form asks for.
  RECORD(Feedback);
};

// Posts feedback, with what there is to know of device and account. It tells the player nothing: the status says
// whether it has arrived.
class SendFeedback final : public ChangeRequest {
 public:
  explicit SendFeedback(Feedback feedback);

 private:
  Steps<Wait> send() override;

  const Feedback feedback;
};

}  // namespace client::shell
