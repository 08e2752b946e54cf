#include "client/online/web/change_request.h"

#include <utility>

#include "client/online/web/web_request.h"
#include "foundation/commands/decorators.h"

namespace client::online {
namespace {

constexpr double pauseBetweenLooks = 1;  // in seconds

// Steps that use a command and run beside it, within a time limit: they must not outlive it.
class Part {
 public:
  explicit Part(Steps<Wait> steps) : steps(AsCommand(std::move(steps)) | WithExceptionHandling() | WithInterrupt()) {}
  Part(const Part&) = delete;
  ~Part() { steps->Interrupt(); }

  ErrorInfo Status() const { return steps->Status(); }
  Steps<Wait> RunFor(double seconds) const { return StepsOf(steps | InterruptAfter(seconds)); }

 private:
  const std::shared_ptr<InterruptableCommand> steps;
};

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

Steps<Wait> ChangeRequest::execute() {
  const Part sending(send());
  co_yield Each(sending.RunFor(patience));
  if (sending.Status().Exception) settle(sending.Status());
  const Part looking(lookUntilSettled());
  co_yield Each(looking.RunFor(patienceForLooks()));
}

Steps<Wait> ChangeRequest::lookUntilSettled() {
  while (const CommandPtr look = isSettled ? nullptr : hasCounted()) {
    co_yield Each(StepsOf(look));
    if (!isSettled) co_yield RealSeconds{pauseBetweenLooks};
  }
}

}  // namespace client::online
