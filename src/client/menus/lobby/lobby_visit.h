#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "client/menus/menus.h"
#include "client/online/session/session_commands.h"
#include "client/shell/prompts/vignette.h"

// A visit to the lobby is one routine, which keeps the connection. When it ends, it also stops the steps that show the
// lobby's screens. So these just wait for what they need, and never check whether the visit is still going on.

namespace client::online {
class LobbySessionProvider;
}

namespace client::menus {

class KavonLobbyGameProvider;

// Both functions return a service of the scene "Menus", and throw in any other scene.
LobbySessionProvider& LobbySession();
KavonLobbyGameProvider& LobbyGames();

// Signs in and connects to the lobby if necessary. Then shows the lobby's screens until the user leaves them. If
// signing in or connecting fails, the user has been told, and the previous screen stays.
Steps<Wait> RunOnlineMatchesFlow();

// Keeps the user connected to the lobby, and shows the lobby's screens. When the user goes to other screens of the
// menus, the connection stays for as long as one of the user's own matches needs the lobby.
class LobbyVisit final : public Component {
 public:
  static LobbyVisit& Find();

  // Shows the list of games. The returned routine ends when the user has left the lobby's screens.
  RoutineHandle ShowGames();
  // Ends the visit without telling the user, who must be on another screen and know the reason.
  void Leave();

  // Shows a screen of the lobby until its prompt is resolved. If another screen takes its place instead, the user has
  // left the lobby's screens. Then the routine that has called this function is stopped.
  Steps<Wait> Show(std::shared_ptr<KavonTopLevelMenuPrompt> screen);

  RECORD(LobbyVisit);

 private:
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override { staying = nullptr; }
  bool isNeeded() const;
  Steps<Wait> visit();
  // Tries to restore the broken connection until `deadline`.
  Steps<Wait> mend(double deadline);
  // Leaves the lobby. Tells the user about a lost connection if they still needed it.
  void end(std::optional<DisconnectReasons> loss);
  Steps<Wait> leadThroughScreens();

  RoutineHandle visiting, screens;
  Subscription staying;
};

// Sends a request to the lobby, and shows a spinner until the response arrives. `hasCounted` returns whether the list
// of games shows that the request has taken effect.
//
// If the connection breaks first, this waits for the lobby's next list of games. If that list doesn't show the effect,
// the request is sent once more.
//
// If no response arrives in time, this closes the connection, and waits for the next list, too. If that list doesn't
// show the effect, the user gets an error message.
Steps<Wait> RequestFromLobby(std::function<std::shared_ptr<SessionRequest>()> makeRequest,
                             std::function<bool()> hasCounted);

}  // namespace client::menus
