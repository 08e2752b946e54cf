/*
 * Makes the classes of this folder known, so that components and the server's messages can be
 * created by name.
 */
#include "framework/online/line/frames.h"
#include "framework/online/line/game_server.h"
#include "framework/online/line/messages.h"
#include "framework/online/line/platform_session.h"
#include "platform/scene/components.h"

namespace framework::online {

void RegisterLine() {
  // Creates the settings, because content refers to them by name.
  GameServerPrefs();
  components::Register<GameServer, NetworkStatusProvider, PlatformSessionProvider>();
  classes::Register<AccountDuplicateLogin, GrantedSession, LoggedClientError, MatchQueueEntered, MessageBundleMessage,
                    UpgradeClient>();
  // Their base AuthenticationResultMessage is left out, because its protected constructor keeps it
  // from being created on its own.
  classes::Register<AuthenticationError, AuthenticationFailed, AuthenticationSuccessful>();
  classes::Register<DigestSalt, RequestAuthToken, RequestedUsername>();
}

}  // namespace framework::online
