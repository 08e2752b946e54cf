#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "support/servers/test_http_server.h"
#include "support/service/room.h"

namespace standin {

// One port for web requests and websockets. Nothing happens on it outside of Step().
class Wire {
 public:
  static constexpr int SwitchingProtocols = 101;

  struct Socket {
    std::function<void(std::string frame)> send;
    std::function<void(int code)> close;
    std::function<void()> hangUp;
  };
  struct Listener {
    std::function<void(std::string frame)> onFrame;
    std::function<void()> onGone;
  };
  struct Owner {
    // nullopt closes the connection, and the status SwitchingProtocols opens a socket.
    std::function<std::optional<TestAnswer>(const TestRequest&)> answer;
    std::function<Listener(const TestRequest&, Socket)> open;
  };

  // Throws when the port is taken.
  Wire(int port, const std::optional<TestIdentity>& identity, Owner owner);
  ~Wire();

  int Port() const;
  void Step();

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace standin
