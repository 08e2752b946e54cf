/*
 * Serves web requests and websockets on one port with coroutines that advance when Step() polls
 * their context. Serve() reads requests from a connection and asks the owner for answers, until
 * one ends the connection or turns it into a websocket, which talk() then handles.
 */
#include "support/service/wire.h"

#include <stdexcept>
#include <utility>

#include "support/servers/http_exchange.h"
#include "support/servers/test_listener.h"

namespace standin {

struct Wire::State {
  State(int port, const std::optional<TestIdentity>& identity, Owner owner)
      : owner(std::move(owner)), listener(identity, static_cast<asio::ip::port_type>(port)) {
    listener.StartWithoutThread(*this);
  }

  template <class Stream>
  asio::awaitable<void> Serve(Stream stream) {
    boost::beast::flat_buffer buffer;
    while (true) {
      exchange::Received received = co_await exchange::Read(&stream, &buffer);
      const TestRequest request = exchange::Plain(received);
      std::optional<TestAnswer> answer = owner.answer(request);
      if (!answer) co_return;
      if (answer->status == SwitchingProtocols) {
        co_await exchange::Pause(answer->delay);
        // The stream moves into the channel, so this connection can't return to web requests.
        co_return co_await talk(std::make_shared<FrameChannel<Stream>>(std::move(stream)), std::move(received));
      }
      if (!co_await exchange::Write(&stream, request, std::move(*answer))) co_return;
    }
  }

  template <class Stream>
  asio::awaitable<void> talk(std::shared_ptr<FrameChannel<Stream>> channel, exchange::Received opening) {
    // Sends a message as one frame instead of splitting it.
    channel->stream.auto_fragment(false);
    co_await channel->stream.async_accept(opening, asio::use_awaitable);
    // Follows the handshake, so the owner can send as soon as it gets the socket.
    const Listener heard = owner.open(exchange::Plain(opening), socketOf(channel));
    try {
      co_await channel->Read(heard.onFrame);
    } catch (const boost::system::system_error&) {
      // The connection broke. The services treat that like a closed one.
    }
    heard.onGone();
  }

  // The owner may keep a Socket longer than the connection lasts. The weak pointer doesn't prolong
  // the channel's life, and later calls do nothing.
  static Socket socketOf(const std::weak_ptr<Channel>& channel) {
    const auto call = [channel](auto operation) {
      return [channel, operation](auto... arguments) {
        if (const std::shared_ptr<Channel> alive = channel.lock())
          std::invoke(operation, alive, std::move(arguments)...);
      };
    };
    return {call(&Channel::Send), call(&Channel::Close), call(&Channel::Drop)};
  }

  // Declared before `listener`, so it exists when the listener starts and outlives it.
  const Owner owner;
  TestListener listener;
};

// The `try` covers the initializer, where State opens the port.
Wire::Wire(int port, const std::optional<TestIdentity>& identity, Owner owner) try
    : state(std::make_unique<State>(port, identity, std::move(owner))) {
} catch (const boost::system::system_error& thrown) {
  throw std::runtime_error("Port " + std::to_string(port) + " can't be opened: " + thrown.code().message());
}

// Defined here because unique_ptr needs the complete State to delete it.
Wire::~Wire() = default;

int Wire::Port() const { return state->listener.Port(); }

// Runs what is ready and returns without waiting, so the main loop isn't held up.
void Wire::Step() { state->listener.context.poll(); }

}  // namespace standin
