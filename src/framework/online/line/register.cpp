#include "framework/online/line/register.h"

#include "framework/online/line/frames.h"
#include "framework/online/line/game_server.h"
#include "framework/online/line/messages.h"
#include "platform/scene/components.h"

namespace framework::online {

void RegisterLine() {
  components::Register<GameServer>();
  classes::Register<AccountDuplicateLogin, GrantedSession, MessageBundleMessage>();
  classes::Register<AuthenticationError, AuthenticationFailed, AuthenticationSuccessful>();
  classes::Register<DigestSalt, RequestAuthToken, RequestedUsername>();
}

}  // namespace framework::online
