#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "runtime/component.h"
#include "runtime/event.h"

// Before something is done that others may mind, such as quitting or changing the scene, they are asked:
//
//   const auto request = std::make_shared<LogoutRequest>();
//   co_yield endorser.Endorse(request);
//   if (request->Denied) co_return;

namespace client::core {

struct Request {
  virtual ~Request() = default;
  void Deny() { Denied = true; }

  bool Denied = false;
};

// All of a SubscribableEndorser that doesn't depend on the kind of its requests.
class EndorserBase : public Component {
 protected:
  using AnyHandler = std::function<Steps<Wait>(std::shared_ptr<Request>)>;

  Subscription subscribe(AnyHandler handler);
  RoutineHandle endorse(std::shared_ptr<Request> request);

 private:
  using Handlers = std::vector<std::weak_ptr<AnyHandler>>;

  static Steps<Wait> askInTurn(Handlers asked, std::shared_ptr<Request> request);

  Handlers handlers;
};

template <class T>
class SubscribableEndorser : public EndorserBase {
 public:
  // `handler` has its say in each endorsement for as long as the answer is held, and may take its time. Dropping the
  // answer doesn't disturb its steps, if they have begun.
  [[nodiscard]] Subscription Subscribe(std::function<Steps<Wait>(std::shared_ptr<T>)> handler) {
    return subscribe([handler = std::move(handler)](std::shared_ptr<Request> request) {
      return handler(std::static_pointer_cast<T>(std::move(request)));
    });
  }

  // Asks those who have subscribed by now, one after the other and the first inside this call, until one has denied the
  // request. What a handler throws is logged and ends the asking. When the endorser goes before all have had their say,
  // the request is denied.
  RoutineHandle Endorse(std::shared_ptr<T> request) { return endorse(std::move(request)); }
};

}  // namespace client::core
