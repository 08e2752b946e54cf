#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/platform.h"
#include "support/servers/test_authority.h"

namespace platform {

// A websocket server for tests, on a thread of its own. Only this machine reaches it.
//
//   TestWebSocketServer server;
//   WebSocket socket(server.Address("/lobby"));
//   socket.Connect();
//   loop.RunUntil([&] { return server.Targets().size() == 1; });
//   server.Send("welcome");
class TestWebSocketServer {
 public:
  // How it takes new clients: as it should, with status 403, by hanging up, or by never answering.
  enum class Manner { Polite, Refusing, HangingUp, Silent };

  // With an identity issued for "localhost", it is a wss server.
  explicit TestWebSocketServer(std::optional<TestIdentity> identity = std::nullopt);
  ~TestWebSocketServer();

  std::string Address(std::string_view target = "/") const;
  void SetManner(Manner manner);

  // Answers each message with others, on the server's thread.
  void Answer(std::function<std::vector<std::string>(const std::string& message)> answer);

  // These are for the client who came last. Nothing happens when there is none.
  void Send(std::string message);
  void Close(int code);
  void HangUp();

  // What all clients sent, and with which codes they left, in order.
  std::vector<std::string> Received() const;
  std::vector<int> CloseCodes() const;
  // The path and query with which each client came in; so it tells how many there were.
  std::vector<std::string> Targets() const;

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace platform
