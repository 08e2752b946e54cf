/*
 * Connects to the lobby, sends requests to it and leads back to its list of games. The session or
 * the whole scene may be gone after a wait, so AskLobby() and ReturnToGameList() check InLobby()
 * again before they show anything.
 */
#include "client/menus/lobby/lobby_flow.h"

#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/online_matches.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"

namespace client::menus {

LobbySessionProvider& LobbySession() { return Finder::FindOrThrow<LobbySessionProvider>(); }
KavonLobbyGameProvider& LobbyGames() { return Finder::FindOrThrow<KavonLobbyGameProvider>(); }

// The order matters, because LobbySession() throws outside the menus.
bool InLobby() { return Whereabouts::InMenus() && LobbySession().Initialized(); }

Steps<Wait> ConnectToLobby() {
  // Held as a Ref, because the provider may vanish during the wait. The tests for null below
  // depend on it.
  const Ref<LobbySessionProvider> session = &LobbySession();
  session->Initialize(Prefs().LobbyURL.Get() + std::string(KavonConstants::LobbyGameID));
  co_yield AsCommand(While{[session] { return session && session->Connecting(); }}) | WaitingForServer();
  if (session && session->Connecting()) session->Terminate(DisconnectReasons::Timeout);
}

Steps<Wait> AwaitLobby() {
  // Uses TryFind(), since LobbyGames() would throw if the scene has been left.
  if (const auto* games = Finder::TryFind<KavonLobbyGameProvider>()) co_yield games->Mending();
}

Steps<Wait> AskLobby(std::shared_ptr<SessionRequest> request) {
  using enum SessionResponseResult;
  co_yield request | WaitingForServer();
  // A Failure is an answer, too, and is left to the caller.
  if (request->ResponseResult() == Success || request->ResponseResult() == Failure) co_return;
  const bool isLate = request->ResponseResult() == NONE;
  if (isLate && InLobby()) LobbySession().Terminate(DisconnectReasons::Timeout);
  co_yield Each(AwaitLobby());
  if (InLobby()) co_yield ShowMessage(isLate ? "disconnect.timeout" : "disconnect.defaultreason");
}

Steps<Wait> ReturnToGameList(std::string noticeKey) {
  co_yield Each(AwaitLobby());
  if (InLobby() && !noticeKey.empty()) co_yield ShowMessage(noticeKey);
  // Asked again, because the connection may be lost while the notice is open.
  if (InLobby()) Execute(RunOnlineMatchesFlow());
}

}  // namespace client::menus
