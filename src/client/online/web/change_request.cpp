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
  settle(answer.Success() ? ErrorInfo::NONE : failure, !answer.MayHaveCounted());
}

// All of it ends with this command, which it uses.
Steps<Wait> ChangeRequest::execute() {
  const FailablePtr sending = AsCommand(send()) | WithExceptionHandling() | InterruptAfter(patience);
  co_yield Each(StepsOf(sending));
  if (sending->Status().Exception) settle(sending->Status());
  co_yield Each(StepsOf(AsCommand(lookUntilSettled()) | WithExceptionHandling() | InterruptAfter(patienceForLooks())));
}

Steps<Wait> ChangeRequest::lookUntilSettled() {
  while (const CommandPtr look = isSettled ? nullptr : hasCounted()) {
    co_yield Each(StepsOf(look));
    if (!isSettled) co_yield RealSeconds{pauseBetweenLooks};
  }
}

}  // namespace client::online
