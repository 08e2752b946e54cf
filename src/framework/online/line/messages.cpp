#include "framework/online/line/messages.h"

#include "foundation/json/json.h"
#include "foundation/messages/platform_token.h"

namespace framework::online {

// clang-format off
DESCRIBE(GrantedSession, NetworkMessageEvent,
         MEMBER(version, "version"),
         MEMBER(serverTime, "serverTime"),
         MEMBER(options, "options"),
         MEMBER(session, "session"))
DESCRIBE(AccountDuplicateLogin, NetworkMessageEvent)

DESCRIBE(RequestedUsername, NetworkMessageEvent)
DESCRIBE(DigestSalt, NetworkMessageEvent, MEMBER(salt, "salt"))
DESCRIBE(RequestAuthToken, NetworkMessageEvent)
DESCRIBE(AuthenticationResultMessage, NetworkMessageEvent)
DESCRIBE(AuthenticationSuccessful, AuthenticationResultMessage, MEMBER(account, "account"))
DESCRIBE(AuthenticationFailed, AuthenticationResultMessage, MEMBER(reason, "reason"))
DESCRIBE(AuthenticationError, AuthenticationResultMessage, MEMBER(reason, "reason"))

namespace outgoing {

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

}  // namespace outgoing
// clang-format on

}  // namespace framework::online
