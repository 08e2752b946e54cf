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

// Stands in for the game server to which the program `framework` connects. It has a port of its own, which only this
// machine reaches, and always encrypts. Like Service, it keeps its state in memory, and the main loop steps it.
//
//   GameServer gameServer(service.accounts);
//   gameServer.JoinLoop();
//   Configure(gameServer.Configuration());
class GameServer {
 public:
  explicit GameServer(Accounts& accounts, int port = 0);  // 0 takes any free port
  ~GameServer();

  // Makes the main loop step this server from now on. The server outlives that loop, and can then join the next one.
  void JoinLoop();
  // Returns the lines of "game.cfg" that make a client connect to this server.
  std::string Configuration() const;

  // The ways to sign in that the server offers to clients. If the list is empty, the server doesn't mention any.
  std::vector<std::string> authTypes{"platform", "sha1"};
  // Whether each attempt to sign in ends with an error, as if the server couldn't check who the user is.
  bool isConfused = false;
  // Clients of any other version are told to upgrade. Empty accepts all versions.
  std::string wantedClient;
  // Whether the server also refuses a session to clients that have to upgrade.
  bool shunsOldClients = false;
  // Whether the server hangs up on clients that show no certificate.
  bool wantsCertificate = false;
  bool hasMessageOfTheDay = true;
  // Returns the bytes that the server sends instead of its own answer to a frame. If they are empty, it answers as
  // usual.
  std::function<std::string(const framework::online::RawMessage&)> retort;

  // Makes the server answer each message of this name from a signed-in user with the messages that `answer` returns.
  // The other files of this folder use this, for example for decks and settings.
  using Answer = std::function<std::vector<std::string>(const Account&, const json::value& message)>;
  void On(std::string name, Answer answer);
  // Makes the server send the messages that `greeting` returns to each user who signs in.
  void OnSignIn(std::function<std::vector<std::string>(const Account&)> greeting);

  std::unique_ptr<Cards> cards;
  std::unique_ptr<Restart> restart;

  // Returns whether a client is signed in with the account and still connected.
  bool Serves(const Account& account) const;
  // Sends a message, as JSON text, to the client that is signed in with the account. If the connection breaks, the
  // message is sent again when the client returns.
  void Send(const Account& account, std::string message);
  void SendToAll(const std::string& message);
  // Returns the messages from clients as JSON texts, without those that begin a session or sign in.
  const std::vector<std::string>& Heard() const;
  // Returns how many frames have arrived again and were ignored.
  int Repeated() const;

  // Breaks all connections abruptly. With `forget`, the server also forgets all sessions, so that none can be resumed.
  void HangUp(bool forget = false);
  // From now on, the server's answers and acknowledgments are lost, as on a connection that is about to break.
  void FallSilent();

 private:
  struct State;
  const std::unique_ptr<State> state;
  Subscription stepping;
};

}  // namespace standin
