/*
 * Plays a websocket server whose behaviour tests can choose. Serve() reads a client's upgrade
 * request, turns it down or accepts it according to `manner`, then records and answers messages
 * until the connection ends. Settings and records are shared with the tests' threads under `lock`.
 * Send(), Close() and HangUp() instead post their work to the server's thread, because channels
 * are used only there.
 */
#include "support/servers/test_websocket_server.h"

#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/http.hpp>
#include <mutex>
#include <utility>

#include "support/servers/test_listener.h"

namespace platform {

struct TestWebSocketServer::State {
  explicit State(const std::optional<TestIdentity>& identity) : listener(identity) { listener.Start(*this); }

  template <class Stream>
  asio::awaitable<void> Serve(Stream stream) {
    namespace http = boost::beast::http;
    boost::beast::flat_buffer buffer;
    http::request<http::string_body> request;
    // Reading the request here, rather than leaving it to async_accept(), allows the server to
    // look at it and refuse before any handshake.
    co_await http::async_read(stream, buffer, request, asio::use_awaitable);
    // The manner is looked up once the request has arrived, so SetManner() still affects a client
    // that has connected but sent nothing yet.
    switch (read(manner)) {
      case Manner::Polite:
        // Hangs up on clients that ask for any other extension, as some real servers do.
        if (request[http::field::sec_websocket_extensions] != "permessage-deflate") co_return;
        break;
      case Manner::Refusing: {
        const http::response<http::empty_body> refusal(http::status::forbidden, request.version());
        co_await http::async_write(stream, refusal, asio::use_awaitable);
        co_return;
      }
      case Manner::HangingUp:
        co_return;
      case Manner::Silent:
        // Waits until the client hangs up.
        co_await http::async_read(stream, buffer, request, asio::use_awaitable);
        co_return;
    }

    // This coroutine owns the channel and `newest` only observes it, so later posts find nothing
    // once Serve() has ended.
    const auto channel = std::make_shared<FrameChannel<Stream>>(std::move(stream));
    co_await channel->stream.async_accept(request, asio::use_awaitable);
    newest = channel;
    // Comes after `newest` is set, so a test that has seen the target can call Send() and reach
    // this client.
    write(targets, std::string(request.target()));
    // Stays the result if Read() throws, so a broken connection leaves an entry in `closeCodes`
    // too.
    int code = Channel::Broken;
    try {
      code = co_await channel->Read([&](const std::string& message) {
        write(received, message);
        // Calls a copy without holding the lock, so the function may use the server's other
        // methods. If none is set, messages are only recorded.
        if (const auto respond = read(answer))
          for (const std::string& response : respond(message)) channel->Send(response);
      });
    } catch (const std::exception&) {
    }
    write(closeCodes, code);
  }

  // Runs `work` on the server's thread, for the client that connected last, if it is still there.
  void post(std::function<void(Channel&)> work) {
    // Returns before the work is done. The pointer is locked on the server's thread, which keeps
    // the channel alive while `work` uses it.
    asio::post(listener.context, [this, work = std::move(work)] {
      if (const std::shared_ptr<Channel> channel = newest.lock()) work(*channel);
    });
  }

  // Returns a copy made under the lock, which stays valid while the server's thread goes on
  // changing the field.
  template <class T>
  T read(const T& field) {
    const std::lock_guard guard(lock);
    return field;
  }
  template <class T>
  void write(std::vector<T>& list, T value) {
    const std::lock_guard guard(lock);
    list.push_back(std::move(value));
  }

  std::mutex lock;
  Manner manner = Manner::Polite;
  std::function<std::vector<std::string>(const std::string&)> answer;
  std::vector<std::string> received;
  std::vector<int> closeCodes;
  std::vector<std::string> targets;
  // Needs no lock: only the server's thread uses it.
  std::weak_ptr<Channel> newest;
  // Must be the last member: its thread uses all the others.
  TestListener listener;
};

TestWebSocketServer::TestWebSocketServer(std::optional<TestIdentity> identity)
    : state(std::make_unique<State>(identity)) {}

TestWebSocketServer::~TestWebSocketServer() = default;

std::string TestWebSocketServer::Address(std::string_view target) const {
  return (state->listener.encrypted ? "wss://" : "ws://") + state->listener.Authority() + std::string(target);
}

void TestWebSocketServer::SetManner(Manner manner) {
  const std::lock_guard guard(state->lock);
  state->manner = manner;
}

void TestWebSocketServer::Answer(std::function<std::vector<std::string>(const std::string&)> answer) {
  const std::lock_guard guard(state->lock);
  state->answer = std::move(answer);
}

void TestWebSocketServer::Send(std::string message) {
  state->post([message = std::move(message)](Channel& client) { client.Send(message); });
}

void TestWebSocketServer::Close(int code) {
  state->post([code](Channel& client) { client.Close(code); });
}

void TestWebSocketServer::HangUp() {
  state->post([](Channel& client) { client.Drop(); });
}

std::vector<std::string> TestWebSocketServer::Received() const { return state->read(state->received); }

std::vector<int> TestWebSocketServer::CloseCodes() const { return state->read(state->closeCodes); }

std::vector<std::string> TestWebSocketServer::Targets() const { return state->read(state->targets); }

}  // namespace platform
