#pragma once

#include <string>
#include <utility>

#include "client/shell/shell.h"
#include "foundation/commands/failable.h"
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
};

// Posts feedback behind the spinner, with what there is to know of device and account. It tells the player nothing: the
// status says whether it has arrived.
class SendFeedback final : public IFailable {
 public:
  explicit SendFeedback(Feedback feedback) : feedback(std::move(feedback)) {}

  ErrorInfo Status() const override { return status; }

 private:
  Steps<Wait> execute() override;

  const Feedback feedback;
  ErrorInfo status;
};

}  // namespace client::shell
