#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "client/online/session/session_provider.h"
#include "foundation/commands/failable.h"

namespace client::online {

enum class SessionResponseResult { NONE, Success, Failure, Error };

// Writes a message and waits for an answer. This class has everything that doesn't depend on the types of the answers.
class SessionRequest : public IFailable {
 public:
  SessionResponseResult ResponseResult() const { return result; }
  // Fails only if no answer can come any more, because the session has ended or the hub was destroyed.
  ErrorInfo Status() const override { return error; }

  // If this is true, the SessionProvider's own listeners get the message instead of the server, converted to JSON and
  // back as if it had been sent.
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

// Writes a message, and waits for an answer of the type Success, or of the type Failure if one is given. Each type may
// have a filter, and answers that it rejects are ignored.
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
