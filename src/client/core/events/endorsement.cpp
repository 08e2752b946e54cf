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
  for (const auto& each : asked) {
    // Held while its steps run: they may belong to a lambda.
    const std::shared_ptr<AnyHandler> handler = each.lock();
    if (!handler) continue;
    co_yield Each((*handler)(request));
    if (request->Denied) co_return;
  }
}

}  // namespace client::core
