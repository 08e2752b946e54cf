#include "client/core/events/endorsement.h"

#include <stdexcept>

namespace client::core {

Subscription EndorserBase::subscribe(AnyHandler handler) {
  std::erase_if(handlers, [](const auto& other) { return other.expired(); });
  const auto held = std::make_shared<AnyHandler>(std::move(handler));
  handlers.push_back(held);
  return held;
}

RoutineHandle EndorserBase::endorse(std::shared_ptr<Request> request) {
  if (!request) throw std::invalid_argument("There is no request to endorse");
  return Start(askInTurn(handlers, std::move(request)));
}

Steps<Wait> EndorserBase::askInTurn(Handlers asked, std::shared_ptr<Request> request) {
  // If these steps are destroyed before they finish, the request is denied.
  bool isCutOff = true;
  const Subscription asking(request.get(), [&isCutOff](Request* unanswered) {
    if (isCutOff) unanswered->Deny();
  });
  try {
    for (const auto& each : asked) {
      // Keeps the handler alive while its steps run, because they may use the captures of a lambda.
      const std::shared_ptr<AnyHandler> handler = each.lock();
      if (!handler) continue;
      co_yield Each((*handler)(request));
      if (request->Denied) break;
    }
    isCutOff = false;
  } catch (...) {
    isCutOff = false;
    throw;
  }
}

}  // namespace client::core
