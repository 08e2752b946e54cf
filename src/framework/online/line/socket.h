#pragma once

#include <cstdint>
#include <deque>
#include <exception>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <system_error>
#include <vector>

#include "client/core/events/event_bus.h"
#include "foundation/util/secret.h"
#include "framework/online/line/frames.h"
#include "framework/online/line/messages.h"
#include "platform/net/socket.h"

namespace framework::online {

// Events for listeners of the SessionProvider: a broken connection is being restored, works again, or is given up.
struct SilentReconnectStarted final : KVLEvent {
  DESCRIBED(SilentReconnectStarted);
};
struct SilentReconnectSucceded final : KVLEvent {
  int Attempts = 0;
  std::int64_t TimeMs = 0;

  DESCRIBED(SilentReconnectSucceded);
};
struct SilentReconnectFailed final : KVLEvent {
  int Attempts = 0;
  std::int64_t TimeMs = 0;

  DESCRIBED(SilentReconnectFailed);
};

// A connection to a game server that restores itself after a break, if the server allows that. It then connects again,
// names the session, and first repeats all messages that the server hasn't acknowledged. They keep their order and
// their numbers, by which the server recognizes what it already has. The main loop runs all of this.
class DroskSocket {
 public:
  // The time between two pings, and the longest wait for the answer to a ping, in seconds.
  static constexpr double PING_DELAY = 3;
  static constexpr double PongTimeout = 30;
  // How long restoring the connection may take, in seconds. The server can set another time, up to the longest one.
  static constexpr double DEFAULT_RECONNECT_DURATION = 30;
  static constexpr double LongestReconnectDuration = 300;

  // Begins to connect.
  DroskSocket(std::string hostname, int port, TlsSettings tls);

  // Returns false once the connection is closed for good, but not while it is being restored.
  bool Active() const { return !closed; }
  bool Reconnecting() const { return mendingSince.has_value(); }

  // Takes the session and the options that the server has granted. Without them, a broken connection isn't restored.
  void SetSession(const GrantedSession& granted);

  void Write(const ObjectPtr& message);
  // These two remove and return the oldest waiting message or event, or return nullptr.
  ObjectPtr Read();
  ObjectPtr TryDequeueSilentReconnectEvent();

  // Closes the connection for good. If the connection works, messages that were written before are still sent.
  void Close();

  // Returns how many milliseconds the last ping took. If the current ping has already taken longer, returns that time.
  int LatencyAverage() const { return latencyAverage; }
  // Returns the number of the network error that broke the connection: 0 if there was none, -1 if it has no number.
  int SocketError() const;
  // Returns the exception that ended the connection, or nullptr.
  const std::exception_ptr& Exception() const { return exception; }

 private:
  void connect();
  void opened();
  void receive(const std::string& bytes);
  void take(const RawMessage& frame);
  void broken();
  void fail();
  void mended();
  void step();
  void ping();
  void dropLine();
  void sendWhatWaits();

  const std::string hostname;
  const int port;
  const TlsSettings tls;
  std::unique_ptr<TlsSocket> line;
  std::vector<Subscription> lineEvents;
  FrameCutter cutter;
  Subscription stepping;
  bool closed = false;
  std::error_code failure;
  std::exception_ptr exception;

  std::deque<ObjectPtr> readQueue;
  std::deque<ObjectPtr> silentReconnectEvents;
  std::deque<RawMessage> writeQueue;
  std::map<std::uint32_t, RawMessage> unackedWrites;
  std::uint32_t lastRequestID = 0;
  std::uint32_t highestProcessedRequestID = 0;
  bool hasMissedMessage = false;

  double lastPingTime = 0;
  bool waitingForPong = false;
  int latencyAverage = 0;

  // The session and the options that the server has granted.
  Secret session;
  bool reconnectEnabled = false;
  bool dropDuplicateReads = false;
  bool requireRequestAcknowledgement = false;
  double reconnectDuration = DEFAULT_RECONNECT_DURATION;

  std::optional<double> mendingSince;
  double nextAttempt = 0;
  int attempts = 0;
};

}  // namespace framework::online
