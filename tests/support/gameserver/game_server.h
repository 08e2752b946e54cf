#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/online/line/frames.h"
#include "runtime/event.h"
#include "support/gameserver/cards.h"
#include "support/gameserver/restart.h"
#include "support/service/accounts.h"

namespace standin {

// Stands in for the game server that the second program keeps a line to: on a port of its own, that only this machine
// reaches, and always encrypted. Like the service, it keeps its state in memory, and the main loop steps it.
//
//   GameServer gameServer(service.accounts);
//   gameServer.JoinLoop();
//   Configure(gameServer.Configuration());
class GameServer {
 public:
  explicit GameServer(Accounts& accounts, int port = 0);  // 0 is any free one
  ~GameServer();

  // Has the main loop step it from now on. It outlives that loop, and can then join the next.
  void JoinLoop();
  // The lines of "game.cfg" that point a client at it.
  std::string Configuration() const;

  // The ways to sign in that it takes. With none it doesn't name them.
  std::vector<std::string> authTypes{"platform", "sha1"};
  // It can't find out who anybody is.
  bool isConfused = false;
  // Whoever has another version is told to get a newer one. Empty: any will do.
  std::string wantedClient;
  // It grants them no session either.
  bool shunsOldClients = false;
  // It hangs up on whoever shows none.
  bool wantsCertificate = false;
  bool hasMessageOfTheDay = true;
  // What it sends, as bytes, in the place of its own answer to a frame. Empty: that one.
  std::function<std::string(const framework::online::RawMessage&)> retort;

  // Has the server answer the messages of this name, once somebody is signed in, with those that the answer gives. What
  // it keeps for its users stands in files of their own beside this one, each of which adds its answers here.
  using Answer = std::function<std::vector<std::string>(const Account&, const json::value& message)>;
  void On(std::string name, Answer answer);
  // The same for everybody who signs in, without a message.
  void OnSignIn(std::function<std::vector<std::string>(const Account&)> greeting);

  std::unique_ptr<Cards> cards;
  std::unique_ptr<Restart> restart;

  // Whether somebody is signed in, with a line that works.
  bool Serves(const Account& account) const;
  // Sends a message, as JSON text, to whoever is signed in with the account. It arrives, however often the line breaks.
  void Send(const Account& account, std::string message);
  void SendToAll(const std::string& message);
  // The messages from clients, beyond those that sign them in, as JSON texts.
  const std::vector<std::string>& Heard() const;
  // How many frames have come again, and were passed over.
  int Repeated() const;

  // Cuts every line in the middle. With `forget` it knows no session any more.
  void HangUp(bool forget = false);
  // The answers and acknowledgements of the server are lost from now on, as on a line that is about to break.
  void FallSilent();

 private:
  struct State;
  const std::unique_ptr<State> state;
  Subscription stepping;
};

}  // namespace standin
