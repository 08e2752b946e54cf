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
  // How the server treats new clients: it accepts them, refuses with status 403, hangs up, or never answers.
  enum class Manner { Polite, Refusing, HangingUp, Silent };

  // With an identity issued for "localhost", it is a wss server.
  explicit TestWebSocketServer(std::optional<TestIdentity> identity = std::nullopt);
  ~TestWebSocketServer();

  std::string Address(std::string_view target = "/") const;
  void SetManner(Manner manner);

  // Sets the function that returns the answers to each message. It runs on the server's thread.
  void Answer(std::function<std::vector<std::string>(const std::string& message)> answer);

  // These three affect the client that connected last, and do nothing if it has left.
  void Send(std::string message);
  void Close(int code);
  void HangUp();

  // Return all clients' messages, and the codes with which their connections were closed, in order.
  std::vector<std::string> Received() const;
  std::vector<int> CloseCodes() const;
  // Returns the path and query of each accepted client, so the size is the number of clients so far.
  std::vector<std::string> Targets() const;

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace platform
