#pragma once

#include "client/online/online.h"
#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"

namespace client::online {

struct WebResponseData;

// What changes something at a service: an invitation, a new password.
//
// An answer that got lost is no "no", as the request may have counted all the same. So it is never sent again by
// itself. Where it can be seen whether it has counted, a look takes the place of the answer; where not, nobody knows.
class ChangeRequest : public IFailable {
 public:
  // That of the answer. Without one it is a failure, unless a look has shown that the request has counted.
  ErrorInfo Status() const final { return status; }
  // Whether it may have counted, though nothing shows it. To say that it has failed would be a guess.
  bool IsOutcomeUnknown() const { return !isSettled; }

 protected:
  // It waits for the answer for so many seconds.
  explicit ChangeRequest(double patience, ErrorInfo unanswered = 408)
      : patience(patience), status(std::move(unanswered)) {}

  // Sends the request, and settles it with the answer.
  virtual Steps<Wait> send() = 0;
  // Looks whether the request has counted, and settles it with what is seen. It is made anew until something is, or the
  // person has waited long enough. None where there is nothing to look at.
  virtual CommandPtr lookForOutcome() { return nullptr; }
  // For so many seconds.
  virtual double patienceForLooks() const { return 15; }

  // The first outcome that is certain holds.
  void settle(ErrorInfo outcome, bool isCertain = true);
  // With what has come of a web request. A failure has the status of the answer, and KvlWebRequestCommand::NetworkError
  // when none came.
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
