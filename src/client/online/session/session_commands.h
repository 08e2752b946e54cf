#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "client/online/session/session_provider.h"
#include "foundation/commands/failable.h"

namespace client::online {

enum class SessionResponseResult { NONE, Success, Failure, Error };

// Writes a message and waits for an answer: all of it that doesn't depend on the classes of the answers.
class SessionRequest : public IFailable {
 public:
  SessionResponseResult ResponseResult() const { return result; }
  // Failed only when no answer can come any more: the session has ended, or the hub is gone.
  ErrorInfo Status() const override { return error; }

  // The message goes to the hub's own listeners, through its JSON text, and not to the other side.
  bool DispatchOffline = false;

 protected:
  SessionRequest(SessionProvider& hub, ObjectPtr message) : hub(&hub), message(std::move(message)) {}

  template <class T>
  void await(SessionResponseResult meaning, std::shared_ptr<T>& answer, std::function<bool(const T&)> filter) {
    awaited.emplace_back(&T::Description(),
                         [this, meaning, &answer, filter = std::move(filter)](const ObjectPtr& heard) {
                           if (filter && !filter(static_cast<const T&>(*heard))) return;
                           answer = std::static_pointer_cast<T>(heard);
                           result = meaning;
                         });
  }

 private:
  Steps<Wait> execute() final;
  void disconnected(DisconnectReasons reason);

  Ref<SessionProvider> hub;
  ObjectPtr message;
  std::vector<std::pair<const ClassInfo*, EventHandlers::AnyHandler>> awaited;
  SessionResponseResult result = SessionResponseResult::NONE;
  ErrorInfo error;
};

// Ends with an answer of the class Success, or of Failure where one is named, that its filter accepts.
template <class Success, class Failure = Object>
class WriteToSessionAndAwaitResponse final : public SessionRequest {
 public:
  WriteToSessionAndAwaitResponse(SessionProvider& hub, ObjectPtr message,
                                 std::function<bool(const Success&)> successFilter = {},
                                 std::function<bool(const Failure&)> failureFilter = {})
      : SessionRequest(hub, std::move(message)) {
    await(SessionResponseResult::Success, Response, std::move(successFilter));
    if constexpr (Described<Failure>) await(SessionResponseResult::Failure, FailureResponse, std::move(failureFilter));
  }

  std::shared_ptr<Success> Response;
  std::shared_ptr<Failure> FailureResponse;
};

}  // namespace client::online
