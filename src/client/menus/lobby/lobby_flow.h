#pragma once

#include <memory>
#include <string>

#include "client/menus/menus.h"
#include "client/online/session/session_commands.h"
#include "client/shell/service/server_flows.h"

// What the flows of the lobby have in common. Any wait of theirs may end with the connection lost or a match begun.
// The KavonLobbyGameProvider then takes the user elsewhere, so a flow that finds itself no longer InLobby() just ends.

namespace client::online {
class LobbySessionProvider;
}

namespace client::menus {

class KavonLobbyGameProvider;

// The services of the menus' scene. Both throw in any other.
LobbySessionProvider& LobbySession();
KavonLobbyGameProvider& LobbyGames();

// The session stands, and no match is on its way.
bool InLobby();

// Makes the session, under a spinner, and fetches the games. Whoever calls it looks whether it is there then.
Steps<Wait> ConnectToLobby();

// While a lost connection is being made anew, it waits for that. The user is InLobby() then, or on the landing menu.
Steps<Wait> AwaitLobby();

// Writes the request and waits for its answer under a spinner. When none comes in time, the connection is taken for
// dead and made anew. The user is told, as when it breaks by itself.
Steps<Wait> AskLobby(std::shared_ptr<SessionRequest> request);
// Shows the list of games, after a notice if there is one.
Steps<Wait> ReturnToGameList(std::string noticeKey = "");

}  // namespace client::menus
