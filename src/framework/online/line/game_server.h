#pragma once

#include <string>
#include <vector>

#include "client/core/settings/configuration.h"
#include "client/online/session/session_provider.h"
#include "framework/online/line/login.h"
#include "framework/online/line/network_status.h"

namespace framework::online {

// Why the user has no session. The server is asked again by itself only for what is Passing; and once it has Refused
// somebody, with another token.
VORN_ENUM(Absence, Passing, Elsewhere, Outdated, Refused);

// Where the game server is. Without an address there is none.
struct GameServerPrefsTable {
  ConfigDefinition<std::string> GameServerURL{"GameServerURL"};  // "tls://host:port"
  // The only one that is trusted, in base 64. Without it, the machine's authorities decide.
  ConfigDefinition<std::string> GameServerCertificate{"GameServerCertificate"};
  // Without that one: whether nobody has to vouch for the server, and whether its certificate may have expired.
  ConfigDefinition<bool> GameServerAllowSelfSigned{"GameServerAllowSelfSigned"};
  ConfigDefinition<bool> GameServerAllowExpired{"GameServerAllowExpired"};
  // For a server that wants to know the client: the PEM files of a certificate and of its private key.
  ConfigDefinition<std::string> GameServerClientCertificate{"GameServerClientCertificate"};
  ConfigDefinition<std::string> GameServerClientKey{"GameServerClientKey"};
};
GameServerPrefsTable& GameServerPrefs();

// The hub of the game server's messages. It has a session whenever somebody is signed in and there is a server.
//
// It stands behind the hub of the matches, so that others go on finding that one as the SessionProvider. What is
// written to that one goes to this server, and so do reports of errors in this program.
class GameServer final : public SessionProvider, public INetworkStatusSource {
 public:
  NetworkHealth Health() const override;
  // -1 without a session.
  int LantecyAverage() const override;

  // Elsewhere: the same account has signed in on another device, which keeps the session.
  Absence WhyAway() const { return absence; }
  // Asks for a session at once. Another device loses its own.
  void ComeBack();

  RECORD(GameServer);

 private:
  void onAwake() override;
  void onStart() override;
  void onUpdate() override;
  Steps<Wait> signIn(std::string address);

  // Whom the session is for.
  std::string user;
  RoutineHandle signingIn;
  double nextAttempt = 0;
  Absence absence = Absence::Passing;
  PlatformTokenPtr refusedToken;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
