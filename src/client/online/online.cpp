#include "client/online/online.h"

#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "platform/scene/components.h"

namespace client::online {

void RegisterOnline() {
  RegisterCore();
  components::Register<AccountProvider, SessionProvider>();
}

}  // namespace client::online
