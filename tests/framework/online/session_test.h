#pragma once

#include <string>

#include "client/core/settings/configuration.h"
#include "client/online/account/drosk_account_source.h"
#include "client/online/platform_client_test.h"
#include "framework/online/line/game_server.h"
#include "support/gameserver/game_server.h"
#include "support/service/service.h"

namespace framework::online {

// The hub of a game server, and the stand-in for that server. Tests add to the hub's object what they need.
class SessionTest : public PlatformClientTest {
 protected:
  SessionTest() {
    RegisterFrameworkOnline();
    peer.JoinLoop();
    hub = &object.Add<GameServer>();
    object.Add<DroskAccountSource>();
  }

  void SignInAsAda() {
    const auto token = JSON::Parse<PlatformTokenPtr>(ada.Token());
    accounts->In(token);
    accounts->Remember({ada.email, ada.password});
  }
  bool IsServed() {
    return RunUntil([&] { return hub->Initialized() && peer.Serves(ada); });
  }

  standin::Service service;
  standin::GameServer peer{service.accounts};
  standin::Account& ada = service.accounts.Add("Ada");
  const Configuration configuration{peer.Configuration()};
  SceneObject& object = Create("Game Server");
  GameServer* hub = nullptr;
};

}  // namespace framework::online
