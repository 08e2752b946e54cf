#pragma once

#include <memory>
#include <string>

#include "client/menus/menus.h"
#include "client/online/session/session_commands.h"
#include "client/shell/prompts/vignette.h"
#include "client/shell/scenes/change_scene.h"

// A visit to the lobby is one routine. It keeps the connection, and ends for one reason, which decides where the user
// finds themselves. The lobby's screens are steps of it: they just wait for what they need, for when the visit ends
// they are gone. So none of them looks whether it is still on.

namespace client::online {
class LobbySessionProvider;
}

namespace client::menus {

class KavonLobbyGameProvider;

// The services of the menus' scene. Both throw in any other.
LobbySessionProvider& LobbySession();
KavonLobbyGameProvider& LobbyGames();

// Signs in and connects to the lobby, where that is still to do, and leads through its screens until one from outside
// takes their place. When either fails the user has been told, and the screen that was there stays.
Steps<Wait> RunOnlineMatchesFlow();

enum class VisitEnd { Left, MatchBegins, SignedOut, ConnectionLost };

// The service that carries the visit. That goes on behind the other screens of the menus for as long as a live game
// waits in which the user has a seat: it would be lost with the connection. Whoever begins another match is asked
// first.
class LobbyVisit final : public Component {
 public:
  static LobbyVisit& Find();

  // Leads to the list of games. What it answers ends when the user has left the lobby's screens.
  RoutineHandle ShowGames();

  // For the steps of the screens. Ends when the screen has been resolved. When another one takes its place instead, the
  // user has left, and the steps go no further.
  Steps<Wait> Show(std::shared_ptr<KavonTopLevelMenuPrompt> screen);

  // The game that the user has given up, or that is known to be gone: nobody waits for its match any more.
  GameID GivenUp;

  RECORD(LobbyVisit);

 private:
  void onStart() override;
  void onDestroy() override { asking = nullptr; }
  Steps<Wait> visit();
  Steps<Wait> leadThroughScreens();
  Steps<Wait> askBeforeMatch(std::shared_ptr<SceneChangeRequest> request);

  RoutineHandle visiting, screens;
  Subscription asking;
};

// Writes the request and waits for its answer under a spinner. When none comes in time, the connection is taken for
// dead and made anew. The user is told, as when it breaks by itself.
Steps<Wait> RequestFromLobby(std::shared_ptr<SessionRequest> request);

}  // namespace client::menus
