/*
 * Enters the component types and the message classes of this library in their registries, after
 * those of the core library.
 */
#include "client/online/online.h"

#include "client/online/account/account_provider.h"
#include "client/online/account/drosk_account_source.h"
#include "client/online/publications/feed_messages.h"
#include "client/online/publications/system_messages.h"
#include "client/online/session/session_provider.h"
#include "client/online/social/achievements.h"
#include "client/online/social/lobby_chat.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/notifications.h"
#include "platform/scene/components.h"

namespace client::online {

void RegisterOnline() {
  RegisterCore();
  // Components and classes have separate registries, so a new type has to be added to the calls of
  // its own kind.
  components::Register<AccountProvider, DroskAccountSource, SessionProvider>();
  components::Register<EngineSocialProvider, Notifications, PlatformProvider>();
  // OlvyBytesFound, for example, is the message that brings the tiles for ChooseTiles().
  classes::Register<AccountPropertiesUpdated, AccountPropertyRemoved, AccountPropertyRemoved2>();
  classes::Register<AddLobbyChat, GetLobbyChat, LobbyChatMessageAdded, LobbyChatMessages>();
  classes::Register<Notification, OlvyBytesFound, SystemMessage, SystemMessageULB>();
}

}  // namespace client::online
