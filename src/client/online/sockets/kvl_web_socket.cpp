/*
 * Wraps a WebSocket that can be replaced while users keep the same object, listeners and waiting
 * texts. Outgoing text passes through sendQueue, which is worked off after each write and whenever
 * the connection opens. Incoming frames go to the listeners, or into messageQueue while there are
 * none.
 */
#include "client/online/sockets/kvl_web_socket.h"

#include <stdexcept>
#include <utility>

#include "foundation/json/json.h"
#include "runtime/log.h"

namespace client::online {

KVLWebSocket::KVLWebSocket(std::string url, TlsSettings tls) : URL(std::move(url)), tls(std::move(tls)) {
  makeSocket();
}

void KVLWebSocket::makeSocket() {
  socket = std::make_unique<WebSocket>(URL, tls);
  socketEvents = {socket->OnOpen.Listen([this] {
                    // Waiting texts go out before anything that an OnOpen listener writes. Raising
                    // the event comes last, because a listener may destroy this object.
                    sendWhatWaits();
                    OnOpen.Raise();
                  }),
                  socket->OnMessage.Listen([this](std::string frame) { receive(std::move(frame)); }),
                  socket->OnError.Listen([this](std::string text) { OnError.Raise(std::move(text)); }),
                  socket->OnClose.Listen([this](int code) { OnClose.Raise(code); })};
}

void KVLWebSocket::Connect() {
  refuseWhenDisposed("Connect");
  socket->Connect();
}

void KVLWebSocket::Reconnect() {
  refuseWhenDisposed("Reconnect");
  makeSocket();
  socket->Connect();
}

void KVLWebSocket::Write(std::string text) {
  refuseWhenDisposed("Write");
  sendQueue.push_back(std::move(text));
  sendWhatWaits();
}

void KVLWebSocket::Write(const Object& message) {
  refuseWhenDisposed("Write");
  CatchAndLog([&] {
    JsonWriter writer;
    // The cast gives the address of the whole object, which must fit the class that Class()
    // reports. If writing fails, nothing has been queued yet.
    WriteObject(writer, message.Class(), dynamic_cast<const void*>(&message));
    Write(writer.Result());
  });
}

void KVLWebSocket::Write(const ObjectPtr& message) {
  refuseWhenDisposed("Write");
  if (message) Write(*message);
}

void KVLWebSocket::sendWhatWaits() {
  for (; !sendQueue.empty() && socket->State() == SocketState::Open; sendQueue.pop_front())
    socket->Send(std::move(sendQueue.front()));
}

void KVLWebSocket::Close() { socket->Close(); }

void KVLWebSocket::Dispose() {
  // Set before closing, so that receive() drops frames that still arrive.
  disposed = true;
  sendQueue.clear();
  socket->Close();
}

bool KVLWebSocket::IsConnected() const {
  return !disposed && (ReadyState() == SocketState::Open || ReadyState() == SocketState::Closing);
}

Subscription KVLWebSocket::ListenToMessages(std::function<void(std::string)> listener) {
  const Subscription listening = onMessage.Listen(std::move(listener));
  // The listener may destroy this socket. The loop therefore tests this pointer first, before it
  // touches any member.
  const std::weak_ptr<void> present = alive;
  while (!present.expired() && !disposed && !messageQueue.empty()) {
    // Taken out before the listener runs, so that a nested call can't deliver the same frame
    // twice.
    std::string frame = std::move(messageQueue.front());
    messageQueue.pop_front();
    CatchAndLog([&] { onMessage.Raise(std::move(frame)); });
  }
  return listening;
}

void KVLWebSocket::receive(std::string frame) {
  if (disposed) return;
  if (onMessage.HasListeners())
    onMessage.Raise(std::move(frame));
  else
    messageQueue.push_back(std::move(frame));
}

void KVLWebSocket::refuseWhenDisposed(const char* operation) const {
  if (disposed) throw std::logic_error(fmt::format("KVLWebSocket.{} called after dispose!", operation));
}

}  // namespace client::online
