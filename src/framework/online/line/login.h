#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/online/account/account_provider.h"
#include "framework/online/line/session.h"
#include "runtime/clock.h"

// The two ways to sign in on a session. A success sets the session's `Authentication`; a failure is in the command's
// Status().
namespace framework::online {

class SessionLogin : public IFailable {
 public:
  ErrorInfo Status() const override { return error; }
  // Returns whether another attempt would fail, too: the server rejects the user or this way to sign in, or there is no
  // password.
  bool Refused() const { return refused; }

 protected:
  SessionLogin(std::shared_ptr<DroskSession> session, std::string authType)
      : session(std::move(session)), authType(std::move(authType)) {}

  // Tells the server how the user is going to sign in, and allows half a minute for the whole login. Returns false if
  // the server doesn't offer this way to sign in.
  bool begin();
  // Waits for the server's next message of class T, and stores it in `answer`. Drops all others.
  template <class T = Object>
  Until next() {
    return {[this] {
      do answer = session->GetNextMessage();
      while (answer && !std::dynamic_pointer_cast<T>(answer));
      return answer || !session->Active() || Clock::Main().RealTime() > deadline;
    }};
  }
  // Ends the login. The login has succeeded if `answer`, the last message from the server, is an
  // AuthenticationSuccessful. It has failed if `answer` is any other message or nullptr.
  void finish();
  void failWith(const std::string& text);
  void refuse(const std::string& text);

  const std::shared_ptr<DroskSession> session;
  // The message that next() has waited for, or nullptr if it didn't come.
  ObjectPtr answer;

 private:
  const std::string authType;
  double deadline = 0;
  ErrorInfo error;
  bool refused = false;
};

// Signs in with the token that the user has for all services.
class AuthenticatePlatform final : public SessionLogin {
 public:
  explicit AuthenticatePlatform(std::shared_ptr<DroskSession> session) : SessionLogin(std::move(session), AuthType) {}

  static constexpr char AuthType[] = "platform";

 private:
  Steps<Wait> execute() override;
};

// Signs in with name and password. Only a digest of the password is sent.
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
