#pragma once

#include "client/online/online.h"
#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"

namespace client::online {

struct WebResponseData;

// A request that changes something at a service, like an invitation or a new password.
//
// If the answer gets lost, the service may still have carried out the request, so it is never sent again automatically.
// Instead, lookForOutcome() checks whether the change has happened. Where that can't be seen, the outcome stays
// unknown.
class ChangeRequest : public IFailable {
 public:
  // Returns the status of the response. If no response has arrived, this is a failure, unless lookForOutcome() has
  // found out that the service has carried out the request.
  ErrorInfo Status() const final { return status; }
  // Returns true if it isn't known whether the service has carried out the request. In this case, don't tell the user
  // that the request has failed.
  bool IsOutcomeUnknown() const { return !isSettled; }

 protected:
  // Waits `patience` seconds for the answer. Without one, the status is `unanswered`.
  explicit ChangeRequest(double patience, ErrorInfo unanswered = 408)
      : patience(patience), status(std::move(unanswered)) {}

  // Sends the request, and passes the answer to settle().
  virtual Steps<Wait> send() = 0;
  // Returns a command that checks whether the service has carried out the request, and passes what it finds to
  // settle(). This function is called again until something is found, or the user has waited long enough. Returns
  // nullptr if there is nothing to check.
  virtual CommandPtr lookForOutcome() { return nullptr; }
  // Returns for how many seconds lookForOutcome() is repeated.
  virtual double patienceForLooks() const { return 15; }

  // Sets the outcome of the request. After a call in which `isCertain` is true, further calls do nothing.
  void settle(ErrorInfo outcome, bool isCertain = true);
  // Sets the outcome to that of a web request. A failure has the status of the answer, or
  // KvlWebRequestCommand::NetworkError if none came.
  void settle(const WebResponseData& answer);
  bool IsSettled() const { return isSettled; }

 private:
  Steps<Wait> execute() final;
  Steps<Wait> lookUntilSettled();

  const double patience;
  ErrorInfo status;
  bool isSettled = false;
};

}  // namespace client::online
