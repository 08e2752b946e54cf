/*
 * Runs a request in two timed phases: it sends for up to `patience` seconds, then looks for the
 * outcome if the answer hasn't settled it. Both phases report through settle(), which keeps the
 * first certain result; an uncertain one can still be replaced.
 */
#include "client/online/web/change_request.h"

#include <utility>

#include "client/online/web/web_request.h"
#include "foundation/commands/decorators.h"

namespace client::online {
namespace {

constexpr double pauseBetweenLooks = 1;  // in seconds

}  // namespace

void ChangeRequest::settle(ErrorInfo outcome, bool isCertain) {
  if (isSettled || Completed()) return;
  status = std::move(outcome);
  isSettled = isCertain;
}

void ChangeRequest::settle(const WebResponseData& answer) {
  const int failure = answer.HasHttpError() ? answer.Code : KvlWebRequestCommand::NetworkError;
  settle(answer.Success() ? ErrorInfo::NONE : failure, !answer.IsOutcomeUnknown());
}

Steps<Wait> ChangeRequest::execute() {
  const auto sending = AsCommand(send()) | WithExceptionHandling() | WithInterrupt();
  const auto looking = AsCommand(lookUntilSettled()) | WithExceptionHandling() | WithInterrupt();
  // Both commands use `this`, so they must not outlive this coroutine. They are interrupted when it ends.
  const Subscription ending(this, [sending, looking](void*) {
    sending->Interrupt();
    looking->Interrupt();
  });
  co_yield Each(StepsOf(sending | InterruptAfter(patience)));
  // An exception from send() counts as a certain failure, so the looking phase below ends without
  // a look.
  if (sending->Status().Exception) settle(sending->Status());
  co_yield Each(StepsOf(looking | InterruptAfter(patienceForLooks())));
}

Steps<Wait> ChangeRequest::lookUntilSettled() {
  // isSettled is tested first, so lookForOutcome() isn't called again once the outcome is certain.
  while (const CommandPtr look = isSettled ? nullptr : lookForOutcome()) {
    co_yield Each(StepsOf(look));
    if (!isSettled) co_yield RealSeconds{pauseBetweenLooks};
  }
}

}  // namespace client::online
