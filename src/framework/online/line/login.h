#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/online/account/account_provider.h"
#include "framework/online/line/session.h"
#include "runtime/clock.h"

// The two ways to sign in on a session. The outcome is the session's Authentication, or the command's status.
namespace framework::online {

class SessionLogin : public IFailable {
 public:
  ErrorInfo Status() const override { return error; }
  // It would fail again: the server doesn't know the user, or no way to sign in that this client knows.
  bool Refused() const { return refused; }

 protected:
  SessionLogin(std::shared_ptr<DroskSession> session, std::string authType)
      : session(std::move(session)), authType(std::move(authType)) {}

  // Tells the server how, where it knows that way. From then on the whole login has half a minute.
  bool begin();
  // Waits for the server's next message of this class, and passes over all others.
  template <class T = Object>
  Until next() {
    return {[this] {
      do answer = session->GetNextMessage();
      while (answer && !std::dynamic_pointer_cast<T>(answer));
      return answer || !session->Active() || Clock::Main().RealTime() > deadline;
    }};
  }
  // Takes `answer` for the end of the login. Whatever isn't a success is a failure.
  void finish();
  void failWith(const std::string& text);
  void refuse(const std::string& text);

  const std::shared_ptr<DroskSession> session;
  // None when none has come.
  ObjectPtr answer;

 private:
  const std::string authType;
  double deadline = 0;
  ErrorInfo error;
  bool refused = false;
};

// By the token of whoever is signed in.
class AuthenticatePlatform final : public SessionLogin {
 public:
  explicit AuthenticatePlatform(std::shared_ptr<DroskSession> session) : SessionLogin(std::move(session), AuthType) {}

  static constexpr char AuthType[] = "platform";

 private:
  Steps<Wait> execute() override;
};

// By name and password, of which only a digest is sent.
class AuthenticateDigest final : public SessionLogin {
 public:
  AuthenticateDigest(std::shared_ptr<DroskSession> session, Credentials credentials)
      : SessionLogin(std::move(session), AuthType), credentials(std::move(credentials)) {}

  static constexpr char AuthType[] = "sha1";

 private:
  Steps<Wait> execute() override;

  const Credentials credentials;
};

}  // namespace framework::online
