/*
 * Registers the components behind the user's list of online games, together with the service that
 * shows notifications about them, in one call.
 */
#include "client/menus/continue/continue_list.h"
#include "client/menus/continue/games_badge.h"
#include "client/menus/continue/notifications_front.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterContinueGames() {
  components::Register<ReconnectableGamesProvider, KavonNotifications, ContinueGamesBadge, ContinueGameVisibility,
                       ContinueGamePromptBehaviour, ActiveGameRow>();
}

}  // namespace client::menus
