#pragma once

#include <string>
#include <vector>

#include "client/core/settings/configuration.h"
#include "client/online/session/session_provider.h"
#include "framework/online/line/login.h"
#include "framework/online/line/network_status.h"

namespace framework::online {

// Why the user has no session, and when the client tries again:
//
// - Passing: a temporary problem. The client tries again by itself.
// - Elsewhere: another device has signed in with this account. The client waits for ComeBack().
// - Outdated: the server demands a newer client. The client waits for ComeBack().
// - Refused: the server has refused the user's token. The client tries again when it has another token.
VORN_ENUM(Absence, Passing, Elsewhere, Outdated, Refused);

// How to reach the game server. If GameServerURL is empty, the client doesn't connect to a game server.
struct GameServerPrefsTable {
  ConfigDefinition<std::string> GameServerURL{"GameServerURL"};  // "tls://host:port"
  // The only certificate that is accepted, in base 64. If this is empty, the system's list of trusted certificate
  // authorities is used.
  ConfigDefinition<std::string> GameServerCertificate{"GameServerCertificate"};
  // Whether to accept certificates that are self-signed or expired. Ignored if GameServerCertificate is set.
  ConfigDefinition<bool> GameServerAllowSelfSigned{"GameServerAllowSelfSigned"};
  ConfigDefinition<bool> GameServerAllowExpired{"GameServerAllowExpired"};
  // Paths of the PEM files of a certificate and its private key, for a server that demands them from the client.
  ConfigDefinition<std::string> GameServerClientCertificate{"GameServerClientCertificate"};
  ConfigDefinition<std::string> GameServerClientKey{"GameServerClientKey"};
};
GameServerPrefsTable& GameServerPrefs();

// The connection to the game server. Keeps a session while a user is signed in, and delivers the server's messages to
// their listeners. Also reports errors in this program to the server.
//
// The scene has two SessionProviders: this one and the PlatformSessionProvider. The PlatformSessionProvider must come
// first in the scene, so that SessionProvider::Find() returns it. Messages that are written to the
// PlatformSessionProvider are sent to the game server, too.
class GameServer final : public SessionProvider, public INetworkStatusSource {
 public:
  NetworkHealth Health() const override;
  // Returns -1 without a session.
  int LantecyAverage() const override;

  // Returns why the user has no session. Absence::Elsewhere means that the same account has signed in on another
  // device, which now has the session.
  Absence WhyAway() const { return absence; }
  // Asks for a session without delay. Another device with a session for this account loses it.
  void ComeBack();

  RECORD(GameServer);

 private:
  void onAwake() override;
  void onStart() override;
  void onUpdate() override;
  Steps<Wait> signIn(std::string address);

  // The account that the session is for.
  std::string user;
  RoutineHandle signingIn;
  double nextAttempt = 0;
  Absence absence = Absence::Passing;
  PlatformTokenPtr refusedToken;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
