/*
 * Passes the lobby's data providers and the behaviours of its screens to components::Register in a
 * single call, so that a caller needs nothing but RegisterLobby() and doesn't have to include the
 * headers of the single components.
 */
#include "client/menus/lobby/configure_game.h"
#include "client/menus/lobby/game_password.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/lobby/matchmaking.h"
#include "client/menus/lobby/online_matches.h"
#include "client/menus/lobby/play_queue.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/online/session/lobby_session.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterLobby() {
  components::Register<LobbySessionProvider, KavonLobbyGameProvider, LobbyVisit, OnlineMatchesPromptBehaviour,
                       LobbyGameRow, ConfigureGamePromptBehaviour, WaitingForPlayersPromptBehaviour,
                       GamePasswordPromptBehaviour, PlayQueue, CasualGameSelect, RankedGameSelect, RankedQueueDisabler,
                       QueueSign>();
}

}  // namespace client::menus
