#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "runtime/component.h"
#include "runtime/event.h"

// Asks for permission before something is done that other parts of the program may object to, such as quitting or
// changing the scene:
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

// The part of SubscribableEndorser that doesn't depend on the type of the requests.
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
  // Calls `handler` for each request while the returned Subscription exists. The handler may take its time to decide.
  // If the Subscription is dropped while the handler is deciding, the handler still finishes.
  [[nodiscard]] Subscription Subscribe(std::function<Steps<Wait>(std::shared_ptr<T>)> handler) {
    return subscribe([handler = std::move(handler)](std::shared_ptr<Request> request) {
      return handler(std::static_pointer_cast<T>(std::move(request)));
    });
  }

  // Calls the handlers that are subscribed now, one after the other, until one denies the request. The first one begins
  // inside this call. If a handler throws, that is logged, and the remaining ones aren't called. If the endorser is
  // destroyed before all handlers have finished, the request is denied.
  RoutineHandle Endorse(std::shared_ptr<T> request) { return endorse(std::move(request)); }
};

}  // namespace client::core
