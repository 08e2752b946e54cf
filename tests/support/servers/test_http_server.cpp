#include "support/servers/test_http_server.h"

#include <boost/asio/steady_timer.hpp>
#include <boost/beast/http.hpp>
#include <charconv>
#include <mutex>
#include <utility>

#include "foundation/util/ordered_map.h"
#include "support/servers/test_listener.h"

namespace platform {
namespace {

namespace http = boost::beast::http;

asio::awaitable<void> pause(double seconds) {
  if (seconds <= 0) co_return;
  asio::steady_timer timer(co_await asio::this_coro::executor);
  timer.expires_after(std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
  co_await timer.async_wait(asio::use_awaitable);
}

// Leaves only what "Range: bytes=N-" asks for.
void cutToRange(TestAnswer& answer, const TestRequest& request) {
  const std::string* range = request.headers.Find("Range");
  if (!range || !range->starts_with("bytes=")) return;
  std::size_t first = 0;
  std::from_chars(range->data() + 6, range->data() + range->size(), first);
  const std::string total = std::to_string(answer.body.size());
  if (first >= answer.body.size()) {
    answer.status = 416;
    answer.headers.Set("Content-Range", "bytes */" + total);
    answer.body.clear();
    return;
  }
  answer.status = 206;
  answer.headers.Set("Content-Range",
                     "bytes " + std::to_string(first) + '-' + std::to_string(answer.body.size() - 1) + '/' + total);
  answer.body.erase(0, first);
}

std::string headOf(const TestAnswer& answer) {
  std::string head = "HTTP/1.1 " + std::to_string(answer.status) + ' ' +
                     std::string(http::obsolete_reason(static_cast<http::status>(answer.status))) + "\r\n";
  for (const auto& [name, value] : answer.headers) head += name + ": " + value + "\r\n";
  head += answer.lengthUnknown ? "Connection: close" : "Content-Length: " + std::to_string(answer.body.size());
  return head + "\r\n\r\n";
}

}  // namespace

struct TestHttpServer::State {
  explicit State(const std::optional<TestIdentity>& identity) : listener(identity) { listener.Start(*this); }

  template <class Stream>
  asio::awaitable<void> Serve(Stream stream) {
    boost::beast::flat_buffer buffer;
    while (true) {
      http::request<http::string_body> received;
      co_await http::async_read(stream, buffer, received, asio::use_awaitable);
      TestRequest request{std::string(received.method_string()), std::string(received.target()), {}, received.body()};
      for (const auto& header : received) request.headers.Set(std::string(header.name_string()), header.value());

      TestAnswer answer = answerTo(request);
      if (answer.ranges) cutToRange(answer, request);
      co_await pause(answer.delay);
      const std::string head = headOf(answer);
      co_await asio::async_write(stream, asio::buffer(head), asio::use_awaitable);
      if (request.method == "HEAD") continue;
      const std::size_t end = std::min(answer.cutAfter.value_or(answer.body.size()), answer.body.size());
      for (std::size_t sent = 0; sent < end; sent += answer.pieceSize) {
        if (sent > 0) co_await pause(answer.pause);
        co_await asio::async_write(stream, asio::buffer(&answer.body[sent], std::min(answer.pieceSize, end - sent)),
                                   asio::use_awaitable);
      }
      if (answer.cutAfter || answer.lengthUnknown) co_return;
    }
  }

  TestAnswer answerTo(const TestRequest& request) {
    std::function<TestAnswer(const TestRequest&)> answer;
    {
      const std::lock_guard guard(lock);
      requests.push_back(request);
      if (const auto* found = answers.Find(std::string_view(request.target).substr(0, request.target.find('?'))))
        answer = *found;
    }
    return answer ? answer(request) : TestAnswer{.status = 404};
  }

  std::mutex lock;
  OrderedMap<std::string, std::function<TestAnswer(const TestRequest&)>> answers;
  std::vector<TestRequest> requests;
  // Last: its thread uses all the others.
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

}  // namespace platform
