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

// These are for listeners of the hub: a line that has broken is being mended, works again, or is given up.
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

// The line to a game server. Where the server allows it, a line that breaks mends itself: it connects again, names the
// session, and sends first what the server hasn't acknowledged, in its old order and with its old numbers, by which
// the server knows what it has. The main loop steps it.
class DroskSocket {
 public:
  // In seconds: between two pings, how long one may stay without an answer, and how long the mending may take: unless
  // the server says otherwise, and at most.
  static constexpr double PING_DELAY = 3;
  static constexpr double PongTimeout = 30;
  static constexpr double DEFAULT_RECONNECT_DURATION = 30;
  static constexpr double LongestReconnectDuration = 300;

  // Begins to connect.
  DroskSocket(std::string hostname, int port, TlsSettings tls);

  // Whether messages may pass, now or when the line is mended. Once it isn't, it never is again.
  bool Active() const { return !closed; }
  bool Reconnecting() const { return mendingSince.has_value(); }

  // Takes what the server has granted, without which nothing is mended.
  void SetSession(const GrantedSession& granted);

  void Write(const ObjectPtr& message);
  // Each takes the oldest that waits, or answers none.
  ObjectPtr Read();
  ObjectPtr TryDequeueSilentReconnectEvent();

  // For good. What was sent already still arrives.
  void Close();

  // The time in milliseconds that the last ping took, or has taken so far.
  int LatencyAverage() const { return latencyAverage; }
  // What the line broke with: a number as a Disconnected event has it, and what was thrown.
  int SocketError() const;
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

  // What the server has granted.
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
