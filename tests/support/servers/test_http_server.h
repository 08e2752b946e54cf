#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/net/http.h"
#include "platform/platform.h"
#include "support/servers/test_authority.h"

namespace platform {

struct TestRequest {
  std::string method;
  std::string target;  // path and query
  HttpHeaders headers;
  std::string body;
};

// The answer of a test server, and what goes wrong with it.
struct TestAnswer {
  int status = 200;
  HttpHeaders headers;
  std::string body;

  // Seconds before the first byte, and before each further piece of the body.
  double delay = 0;
  double pause = 0;
  std::size_t pieceSize = 16384;
  // Closes the connection after this many bytes of the body.
  std::optional<std::size_t> cutAfter;
  // Leaves out the length of the body, which then ends with the connection.
  bool lengthUnknown = false;
  // Sends only the part that the request asks for with "Range".
  bool ranges = false;
};

// A web server for tests, on a thread of its own. Only this machine reaches it.
//
//   TestHttpServer server;
//   server.Answer("/motd.json", {.body = "{}"});
//   client.Load(server.Address("/motd.json"));
class TestHttpServer {
 public:
  // With an identity issued for "localhost", it is an https server.
  explicit TestHttpServer(std::optional<TestIdentity> identity = std::nullopt);
  ~TestHttpServer();

  std::string Address(std::string_view target = "/") const;

  // Sets the answer for a path, whatever the query. Other paths get 404.
  void Answer(std::string path, TestAnswer answer);
  // Like the other Answer(), but calls `answer` for each request, on the server's thread.
  void Answer(std::string path, std::function<TestAnswer(const TestRequest&)> answer);

  // Returns all requests so far.
  std::vector<TestRequest> Requests() const;
  // Returns how many connections the requests came through.
  int Connections() const;

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace platform
