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

// What client and game server say to open a session, to sign in, and about the session itself.
namespace framework::online {

using Texts = OrderedMap<std::string, std::string>;

// ---- The session

struct GrantedSession final : NetworkMessageEvent {
  std::string version;
  std::int64_t serverTime = 0;  // in milliseconds since 1970
  Texts options;
  // What a later connection shows to go on with this session.
  std::string session;

  DESCRIBED(GrantedSession);
};

// Somebody else has signed in with this account.
struct AccountDuplicateLogin final : NetworkMessageEvent {
  DESCRIBED(AccountDuplicateLogin);
};

// The server no longer speaks with a client as old as this one.
struct UpgradeClient final : NetworkMessageEvent {
  LocalizableText reason;

  DESCRIBED(UpgradeClient);
};

// The user waits in a queue, until a MatchFound comes.
struct MatchQueueEntered final : NetworkMessageEvent {
  int estimatedWaitTime = 0;  // in seconds

  DESCRIBED(MatchQueueEntered);
};

// The server has stored a report.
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

// How a login has ended.
struct AuthenticationResultMessage : NetworkMessageEvent {
  DESCRIBED(AuthenticationResultMessage);

 protected:
  AuthenticationResultMessage() = default;
};

// By which the server's own log knows a session.
using SessionID = ID<struct SessionIDKind>;

struct AuthenticationSuccessful final : AuthenticationResultMessage {
  SerializableAccount account;
  SessionID sessionID;

  DESCRIBED(AuthenticationSuccessful);
};

// The server knows the user, or the password, otherwise.
struct AuthenticationFailed final : AuthenticationResultMessage {
  LocalizableText reason;

  DESCRIBED(AuthenticationFailed);
};

// The server couldn't find out.
struct AuthenticationError final : AuthenticationResultMessage {
  LocalizableText reason;

  DESCRIBED(AuthenticationError);
};

// ---- What the client says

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
  // Goes to the server behind the hub of the matches; nowhere while nobody is signed in.
  static void SendError(std::string reason, std::string stackTrace, std::string additionalInfo);
  // The same for what was caught, and not logged as an error.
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
