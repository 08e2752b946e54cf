/*
 * Sends error reports to the server and describes the session, login and error messages for
 * serialization. Both public senders go through sendReport(), which fills a LogClientError and
 * writes it to the SessionProvider that Finder returns. The descriptions pair each member with its
 * name in the JSON text, so renaming a string changes what is exchanged with the server. The three
 * login results have AuthenticationResultMessage as their base, which lets a login wait for
 * whichever comes.
 */
#include "framework/online/line/messages.h"

#include <fmt/format.h>

#include <typeinfo>
#include <utility>

#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/platform_token.h"
#include "runtime/type_name.h"

namespace framework::online {
namespace {

// Sends one report, or drops it if there is no provider or no session. Nothing is queued for
// later, so errors from before the sign-in don't reach the server this way.
void sendReport(const char* name, std::string reason, std::string stackTrace, std::string additionalInfo) {
  auto* hub = Finder::TryFind<SessionProvider>();
  if (!hub || !hub->Initialized()) return;
  const auto report = std::make_shared<outgoing::LogClientError>();
  report->name = name;
  report->reason = std::move(reason);
  // The stack and the additional information travel as named entries of debugInfo. userData and
  // logID are not set here.
  report->debugInfo = {{"Stack", std::move(stackTrace)}, {"AdditionalInfo", std::move(additionalInfo)}};
  hub->Write(report);
}

}  // namespace

void outgoing::LogClientError::SendError(std::string reason, std::string stackTrace, std::string additionalInfo) {
  sendReport("ClientError", std::move(reason), std::move(stackTrace), std::move(additionalInfo));
}

void outgoing::LogClientError::SendException(const std::exception& caught) {
  // typeid on a reference to a polymorphic class gives the type of the object itself, so a derived
  // exception is reported under its own type and not as std::exception.
  const std::string type = TypeName(typeid(caught));
  // An exception doesn't know where it was thrown, so its type is sent as the stack trace.
  sendReport("ClientException", fmt::format("{}: {}", type, caught.what()), type, caught.what());
}

// clang-format off
DESCRIBE(GrantedSession, NetworkMessageEvent,
         MEMBER(version, "version"),
         MEMBER(serverTime, "serverTime"),
         MEMBER(options, "options"),
         MEMBER(session, "session"))
DESCRIBE(AccountDuplicateLogin, NetworkMessageEvent)
DESCRIBE(UpgradeClient, NetworkMessageEvent, MEMBER(reason, "reason"))
DESCRIBE(MatchQueueEntered, NetworkMessageEvent, MEMBER(estimatedWaitTime, "estimatedWaitTime"))
DESCRIBE(LoggedClientError, NetworkMessageEvent, MEMBER(logID, "logID"))

DESCRIBE(RequestedUsername, NetworkMessageEvent)
DESCRIBE(DigestSalt, NetworkMessageEvent, MEMBER(salt, "salt"))
DESCRIBE(RequestAuthToken, NetworkMessageEvent)
DESCRIBE(AuthenticationResultMessage, NetworkMessageEvent)
DESCRIBE(AuthenticationSuccessful, AuthenticationResultMessage,
         MEMBER(account, "account"),
         MEMBER(sessionID, "sessionID"))
DESCRIBE(AuthenticationFailed, AuthenticationResultMessage, MEMBER(reason, "reason"))
DESCRIBE(AuthenticationError, AuthenticationResultMessage, MEMBER(reason, "reason"))

namespace outgoing {

// This is a plain record without a message base. It travels only as a member of RequestSession
// below.
DESCRIBE_RECORD(ConnectionInfo, void,
                MEMBER(hostName, "hostName"),
                MEMBER(countryCode, "countryCode"),
                MEMBER(clientParameters, "clientParameters"))
DESCRIBE(RequestSession, NetworkMessageEvent, MEMBER(connectionInfo, "connectionInfo"))
DESCRIBE(ReconnectSession, NetworkMessageEvent, MEMBER(session, "session"))
DESCRIBE(StartAuthentication, NetworkMessageEvent, MEMBER(authType, "authType"))
DESCRIBE(RequestSaltForUser, NetworkMessageEvent, MEMBER(username, "username"))
DESCRIBE(AuthenticateDigest, NetworkMessageEvent,
         MEMBER(username, "username"),
         MEMBER(digest, "digest"))
DESCRIBE(AuthenticateWithPlatformToken, NetworkMessageEvent, MEMBER(accountData, "accountData"))
DESCRIBE(LogClientError, NetworkMessageEvent,
         MEMBER(name, "name"),
         MEMBER(reason, "reason"),
         MEMBER(userData, "userData"),
         MEMBER(debugInfo, "debugInfo"),
         MEMBER(logID, "logID"))

}  // namespace outgoing
// clang-format on

}  // namespace framework::online
