/*
 * Serves prepared answers over HTTP or HTTPS on the listener's thread. Each connection runs
 * Serve(), which reads a request, records it, finds the answer by path and sends it, until an
 * answer ends the connection. Tests call the public methods from other threads, so `lock` guards
 * the table of answers and the list of requests.
 */
#include "support/servers/test_http_server.h"

#include <atomic>
#include <mutex>
#include <utility>

#include "foundation/util/ordered_map.h"
#include "support/servers/http_exchange.h"
#include "support/servers/test_listener.h"

namespace platform {

struct TestHttpServer::State {
  explicit State(const std::optional<TestIdentity>& identity) : listener(identity) { listener.Start(*this); }

  template <class Stream>
  asio::awaitable<void> Serve(Stream stream) {
    boost::beast::flat_buffer buffer;
    for (bool isFirst = true;; isFirst = false) {
      const TestRequest request = exchange::Plain(co_await exchange::Read(&stream, &buffer));
      // Counts a connection only once its first request has been read, so one that is opened and
      // left unused doesn't show.
      if (isFirst) ++connections;
      if (!co_await exchange::Write(&stream, request, answerTo(request))) co_return;
    }
  }

  TestAnswer answerTo(const TestRequest& request) {
    // Holds a copy, so that the function runs after the lock is released. It may then call
    // Requests() or Answer() itself, which would deadlock under the lock.
    std::function<TestAnswer(const TestRequest&)> answer;
    {
      const std::lock_guard guard(lock);
      requests.push_back(request);
      // "/motd.json?v=2" is looked up as "/motd.json". Without a "?", find() returns npos and
      // substr() keeps the whole target.
      if (const auto* found = answers.Find(std::string_view(request.target).substr(0, request.target.find('?'))))
        answer = *found;
    }
    return answer ? answer(request) : TestAnswer{.status = 404};
  }

  std::atomic<int> connections = 0;
  std::mutex lock;
  OrderedMap<std::string, std::function<TestAnswer(const TestRequest&)>> answers;
  std::vector<TestRequest> requests;
  // Must be the last member: its thread uses all the others.
  TestListener listener;
};

TestHttpServer::TestHttpServer(std::optional<TestIdentity> identity) : state(std::make_unique<State>(identity)) {}

TestHttpServer::~TestHttpServer() = default;

std::string TestHttpServer::Address(std::string_view target) const {
  return (state->listener.encrypted ? "https://" : "http://") + state->listener.Authority() + std::string(target);
}

void TestHttpServer::Answer(std::string path, TestAnswer answer) {
  Answer(std::move(path), [answer = std::move(answer)](const TestRequest&) { return answer; });
}

void TestHttpServer::Answer(std::string path, std::function<TestAnswer(const TestRequest&)> answer) {
  const std::lock_guard guard(state->lock);
  state->answers[path] = std::move(answer);
}

std::vector<TestRequest> TestHttpServer::Requests() const {
  const std::lock_guard guard(state->lock);
  return state->requests;
}

int TestHttpServer::Connections() const { return state->connections; }

}  // namespace platform
