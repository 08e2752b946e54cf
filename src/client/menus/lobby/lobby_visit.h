#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "client/menus/menus.h"
#include "client/online/session/session_commands.h"
#include "client/shell/prompts/vignette.h"

// A visit to the lobby is one routine, which keeps the connection. The lobby's screens are steps of it: they just wait
// for what they need, for when the visit ends they are gone. So none of them looks whether it is still on.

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

// The service that carries the visit. That goes on behind the other screens of the menus for as long as the user's own
// matches need the lobby.
class LobbyVisit final : public Component {
 public:
  static LobbyVisit& Find();

  // Leads to the list of games. What it answers ends when the user has left the lobby's screens.
  RoutineHandle ShowGames();
  // Ends the visit of somebody who is on another screen, and knows.
  void Leave();

  // For the steps of the screens. Ends when the screen has been resolved. When another one takes its place instead, the
  // user has left, and the steps go no further.
  Steps<Wait> Show(std::shared_ptr<KavonTopLevelMenuPrompt> screen);

  RECORD(LobbyVisit);

 private:
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override { staying = nullptr; }
  bool isNeeded() const;
  Steps<Wait> visit();
  // Makes the connection again.
  Steps<Wait> mend(double deadline);
  // Leaves the lobby. Who misses it by the loss of the connection is told.
  void end(std::optional<DisconnectReasons> loss);
  Steps<Wait> leadThroughScreens();

  RoutineHandle visiting, screens;
  Subscription staying;
};

// Writes a request and waits for its answer under a spinner. When the connection breaks before that, the lobby's next
// list tells whether it has counted, and only if not another one is written. When no answer comes in time, the
// connection is taken for dead, and the user is told where the request hasn't counted.
Steps<Wait> RequestFromLobby(std::function<std::shared_ptr<SessionRequest>()> makeRequest,
                             std::function<bool()> hasCounted);

}  // namespace client::menus
