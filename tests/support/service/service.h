#pragma once

#include <memory>
#include <string>

#include "runtime/event.h"
#include "support/service/accounts.h"
#include "support/service/games.h"
#include "support/service/lobby.h"
#include "support/service/network.h"
#include "support/service/notifications.h"
#include "support/service/progress.h"
#include "support/service/queues.h"
#include "support/service/social.h"

namespace standin {

// Stands in for all the services that a client talks to, on one port that only this machine reaches. It keeps its state
// in memory, and has no thread: the main loop steps it, like the client beside it. See docs/standin.md.
//
//   Service service;
//   service.JoinLoop();
//   const Configuration configuration(service.Configuration());
//   const Account& ada = service.accounts.Add("Ada");
//   service.network.Fail({.fault = Fault::Refuse, .about = "userpassauth", .status = 503});
class Service {
 public:
  explicit Service(Network::Options options = {});

  // Has the main loop step it from now on. It outlives that loop, and can then join the next. It hangs up on all
  // clients then: one that has ended within this process has had no system to close its sockets.
  void JoinLoop();

  // The lines of "game.cfg" that point a client at it.
  std::string Configuration() const;

  // Somebody whom the test plays, signed in on the line to the platform or to the lobby.
  std::shared_ptr<Peer> Visit(Line line, const Account& account);

  Network network;
  Accounts accounts{network};
  Social social{network, accounts};
  Notifications notifications{network, accounts};
  Scoreboard scoreboard{network, accounts};
  Challenges challenges{network, accounts};
  Games games{network, accounts, notifications};
  Lobby lobby{network, accounts, games};
  Queues queues{network, accounts, games};

 private:
  Subscription stepping;
};

}  // namespace standin
