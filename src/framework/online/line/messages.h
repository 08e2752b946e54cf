#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/online/account/account.h"
#include "foundation/json/value.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/message.h"
#include "framework/online/online.h"

// Messages that open a session or sign in, reports of errors, and a few others.
namespace framework::online {

using Texts = OrderedMap<std::string, std::string>;

// ---- The session

struct GrantedSession final : NetworkMessageEvent {
  std::string version;
  std::int64_t serverTime = 0;  // in milliseconds since 1970
  Texts options;
  // The secret with which a new connection resumes this session.
  std::string session;

  DESCRIBED(GrantedSession);
};

// Another client has signed in with this account.
struct AccountDuplicateLogin final : NetworkMessageEvent {
  DESCRIBED(AccountDuplicateLogin);
};

// The server no longer speaks with a client as old as this one.
struct UpgradeClient final : NetworkMessageEvent {
  LocalizableText reason;

  DESCRIBED(UpgradeClient);
};

// The user waits in a queue for a match.
struct MatchQueueEntered final : NetworkMessageEvent {
  int estimatedWaitTime = 0;  // in seconds

  DESCRIBED(MatchQueueEntered);
};

// The server has stored an error report.
struct LoggedClientError final : NetworkMessageEvent {
  Guid logID;

  DESCRIBED(LoggedClientError);
};

// ---- Signing in

struct RequestedUsername final : NetworkMessageEvent {
  DESCRIBED(RequestedUsername);
};

struct DigestSalt final : NetworkMessageEvent {
  std::string salt;

  DESCRIBED(DigestSalt);
};

struct RequestAuthToken final : NetworkMessageEvent {
  DESCRIBED(RequestAuthToken);
};

// The base of the messages that end a login.
struct AuthenticationResultMessage : NetworkMessageEvent {
  DESCRIBED(AuthenticationResultMessage);

 protected:
  AuthenticationResultMessage() = default;
};

// Identifies a session in the server's own log.
using SessionID = ID<struct SessionIDKind>;

struct AuthenticationSuccessful final : AuthenticationResultMessage {
  SerializableAccount account;
  SessionID sessionID;

  DESCRIBED(AuthenticationSuccessful);
};

// The server rejects the name, the password or the token.
struct AuthenticationFailed final : AuthenticationResultMessage {
  LocalizableText reason;

  DESCRIBED(AuthenticationFailed);
};

// The server was unable to check the login.
struct AuthenticationError final : AuthenticationResultMessage {
  LocalizableText reason;

  DESCRIBED(AuthenticationError);
};

// ---- Messages from the client

namespace outgoing {

struct ConnectionInfo {
  std::string hostName;
  std::string countryCode;
  Texts clientParameters;

  RECORD(ConnectionInfo);
};

struct RequestSession final : NetworkMessageEvent {
  ConnectionInfo connectionInfo;

  DESCRIBED(RequestSession);
};

struct ReconnectSession final : NetworkMessageEvent {
  std::string session;

  DESCRIBED(ReconnectSession);
};

struct StartAuthentication final : NetworkMessageEvent {
  std::string authType;

  DESCRIBED(StartAuthentication);
};

struct RequestSaltForUser final : NetworkMessageEvent {
  std::string username;

  DESCRIBED(RequestSaltForUser);
};

struct AuthenticateDigest final : NetworkMessageEvent {
  std::string username;
  std::string digest;

  DESCRIBED(AuthenticateDigest);
};

struct AuthenticateWithPlatformToken final : NetworkMessageEvent {
  std::shared_ptr<PlatformToken> accountData;

  DESCRIBED(AuthenticateWithPlatformToken);
};

// A report of an error in this program.
struct LogClientError final : NetworkMessageEvent {
  // Sends a report through SessionProvider::Find(). Does nothing while nobody is signed in.
  static void SendError(std::string reason, std::string stackTrace, std::string additionalInfo);
  // Like SendError(), but for a caught exception. Exceptions that are logged as errors are reported anyway.
  static void SendException(const std::exception& caught);

  std::string name;
  std::string reason;
  bool userData = false;
  Texts debugInfo;
  Guid logID = Guid::New();

  DESCRIBED(LogClientError);
};

}  // namespace outgoing

}  // namespace framework::online
