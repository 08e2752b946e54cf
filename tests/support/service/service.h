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

  // Makes the main loop run the service, which can outlive that loop and join the next. This breaks all connections,
  // because a client that ended within this process may have left its sockets open.
  void JoinLoop();

  // Returns the lines of "game.cfg" that make a client connect to this service.
  std::string Configuration() const;

  // Returns a visitor whom the test plays, signed in on Line::Platform or Line::Lobby.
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
