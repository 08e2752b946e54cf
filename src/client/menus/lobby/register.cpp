#include "client/menus/lobby/register.h"

#include "client/menus/lobby/configure_game.h"
#include "client/menus/lobby/online_matches.h"
#include "client/menus/lobby/waiting_room.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterLobby() {
  components::Register<KavonLobbyGameProvider, OnlineMatchesPromptBehaviour, LobbyGameRow, ConfigureGamePromptBehaviour,
                       WaitingForPlayersPromptBehaviour>();
}

}  // namespace client::menus
