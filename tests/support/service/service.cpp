/*
 * Ties the parts of the service to the main loop and to a client's configuration. On each input
 * event, the loop steps the network, then the lobby and the games.
 */
#include "support/service/service.h"

#include <fmt/format.h>

#include <utility>

#include "runtime/loop.h"

namespace standin {

Service::Service(Network::Options options) : network(options) {}

void Service::JoinLoop() {
  network.HangUp();
  // The assignment replaces the subscription to an earlier loop.
  stepping = Loop::Main().OnInput.Listen([this] {
    network.Step();
    lobby.Step();
    games.Step();
  });
}

std::string Service::Configuration() const {
  const std::pair<const char*, std::string> lines[] = {
      {"PlatformAuthURL", network.Address("")},
      {"PlatformScoreboardURL", network.Address("")},
      {"NotificationURL", network.Address("/notifications/v1/")},
      {"ChallengeURL", network.Address("/challenges/v1/")},
      {"MatchmakingURL", network.Address("/matchmaking/v1/")},
      {"GameURL", network.Address("/game/v1/")},
      {"SocialService", network.SocketAddress("/social/")},
      {"LobbyURL", network.SocketAddress("/lobby/")},
      {"AllowInsecureGameSessions", network.encrypted ? "false" : "true"},
  };
  std::string text;
  for (const auto& [key, value] : lines) text += fmt::format("{}={}\n", key, value);
  return text;
}

PeerPtr Service::Visit(Line line, const Account& account) {
  const PeerPtr visitor = network.Visit(line);
  // The two sockets wrap their messages differently: "c" and "v" on the platform, "name" and
  // "value" in the lobby. The token is inserted without quotes, so Token() has to return a
  // complete JSON value.
  if (line == Line::Platform) {
    visitor->Say(R"({"c":"Authenticate","v":{"client":"kavon","token":)" + account.Token() + "}}");
  } else {
    visitor->Say(R"({"name":"RegisterLobbyUser","value":{"token":)" + account.Token() + "}}");
  }
  return visitor;
}

}  // namespace standin
