/*
 * Carries messages as numbered frames over a TLS line, and replaces the line when it breaks.
 * Write() queues a frame and sendWhatWaits() sends it once the line allows. Received bytes pass
 * through receive() and take() into readQueue, which Read() empties. On each input phase of the
 * main loop, step() either pings a working line or tries to replace a broken one. The state that
 * ties this together is mendingSince: fail() sets it, mended() and Close() clear it, and while it
 * is set, ordinary messages are held back.
 */
#include "framework/online/line/socket.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/core/logging/foreign_text.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace framework::online {
namespace {

// The name in the server's certificate, wherever the server runs.
constexpr char serverName[] = "kvl";
constexpr char pingMessage[] = R"({"name":"Ping","value":null})";
constexpr double pauseBetweenAttempts = 0.2;
// The limit for messages that wait to be sent. While a session is being restored, each message from the server adds an
// acknowledgment that has to wait. Without a limit, a faulty server could fill the memory.
constexpr std::size_t mostWaiting = 1000;

// The `SocketError` of a Disconnected event for each of these errors.
constexpr std::pair<std::errc, int> errorNumbers[] = {
    {std::errc::interrupted, 10004},        {std::errc::address_not_available, 10049},
    {std::errc::network_down, 10050},       {std::errc::network_unreachable, 10051},
    {std::errc::connection_aborted, 10053}, {std::errc::connection_reset, 10054},
    {std::errc::not_connected, 10057},      {std::errc::timed_out, 10060},
    {std::errc::connection_refused, 10061}, {std::errc::host_unreachable, 10065},
};

double now() { return Clock::Main().RealTime(); }

int milliseconds(double seconds) { return static_cast<int>(seconds * 1000); }

}  // namespace

DroskSocket::DroskSocket(std::string hostname, int port, TlsSettings tls)
    : hostname(std::move(hostname)), port(port), tls(std::move(tls)) {
  connect();
  stepping = Loop::Main().OnInput.Listen([this] { step(); });
}

void DroskSocket::SetSession(const GrantedSession& granted) {
  const auto isOn = [&](const char* option) {
    const std::string* value = granted.options.Find(option);
    return value && *value == "true";
  };
  session = granted.session;
  requireRequestAcknowledgement = isOn("ackAllRequests");
  reconnectEnabled = isOn("ReconnectEnabled");
  dropDuplicateReads = isOn("DropDuplicateReads");
  const std::string* duration = granted.options.Find("ReconnectAttemptDuration");
  const int given = duration ? TryParseNumber<int>(*duration).value_or(0) : 0;
  // The option is in milliseconds: "45000" gives 45 seconds and "900000" is cut to 300. A missing,
  // unreadable, zero or negative value gives the default.
  reconnectDuration = given > 0 ? std::min(given / 1000.0, LongestReconnectDuration) : DEFAULT_RECONNECT_DURATION;
}

// ---- The connection

void DroskSocket::connect() {
  // Half a frame from the old line must not be joined with the first bytes of the new one.
  cutter = {};
  line = std::make_unique<TlsSocket>(hostname, port, serverName, tls);
  lineEvents = {line->OnOpen.Listen([this] { opened(); }),
                line->OnMessage.Listen([this](const std::string& bytes) { receive(bytes); }),
                line->OnClose.Listen([this](int) { broken(); })};
  line->Connect();
}

void DroskSocket::opened() {
  // Without this, an unanswered ping on the old line would count against the new one.
  lastPingTime = now();
  waitingForPong = false;
  if (mendingSince) {
    // If 5 and 6 are unacknowledged and 7 waits, the new queue is 8, 5, 6, 7, where 8 is the
    // request to resume the session. Such a request left over from an earlier attempt is dropped,
    // because the new one replaces it.
    std::deque<RawMessage> waiting = std::exchange(writeQueue, {});
    const auto request = std::make_shared<outgoing::ReconnectSession>();
    request->session = session.Reveal();
    writeQueue.push_back({++lastRequestID, RawFlags::ReconnectSession, JSON::ToJSON(Value(request))});
    // The map yields these by rising number. Should this line break before the server answers,
    // they are still in writeQueue and keep their place in the next attempt.
    for (auto& [id, write] : std::exchange(unackedWrites, {})) writeQueue.push_back(std::move(write));
    std::ranges::remove_copy_if(waiting, std::back_inserter(writeQueue),
                                [](const RawMessage& write) { return write.Flags & RawFlags::ReconnectSession; });
  }
  sendWhatWaits();
}

void DroskSocket::broken() {
  // This has to be read before fail(), which destroys the line.
  failure = line->Failure();
  LogNetworkException(failure, "The line to the game server", /*networkFailureAsWarning=*/true);
  fail();
}

void DroskSocket::fail() {
  dropLine();
  if (session.Empty() || !reconnectEnabled) return Close();
  nextAttempt = now() + pauseBetweenAttempts;
  // A failed attempt ends here too. The start time stays, so the time limit covers all attempts
  // together, and listeners hear of the break once.
  if (mendingSince) return;
  mendingSince = now();
  attempts = 0;
  silentReconnectEvents.push_back(std::make_shared<SilentReconnectStarted>());
}

void DroskSocket::mended() {
  const auto event = std::make_shared<SilentReconnectSucceded>();
  event->Attempts = attempts;
  event->TimeMs = milliseconds(now() - *mendingSince);
  silentReconnectEvents.push_back(event);
  // This must come after the duration is computed and before sendWhatWaits(), which would
  // otherwise still hold back ordinary messages.
  mendingSince.reset();
  failure = {};
  exception = nullptr;
  sendWhatWaits();
}

void DroskSocket::dropLine() {
  lineEvents.clear();
  line = nullptr;
}

void DroskSocket::Close() {
  if (std::exchange(closed, true)) return;
  dropLine();
  mendingSince.reset();
  writeQueue.clear();
  unackedWrites.clear();
}

int DroskSocket::SocketError() const {
  if (!failure) return 0;
  // An error_code is compared with std::errc by meaning, so the system's own codes match as well.
  // A refused connection gives 10061.
  const auto* found = std::ranges::find_if(errorNumbers, [this](const auto& entry) { return failure == entry.first; });
  return found == std::end(errorNumbers) ? -1 : found->second;
}

void DroskSocket::step() {
  if (closed) return;
  if (!mendingSince) return ping();
  // Give up if reconnecting takes too long. This also happens if the server accepts the connection but no longer knows
  // the session.
  if (const double spent = now() - *mendingSince; spent > reconnectDuration) {
    const auto event = std::make_shared<SilentReconnectFailed>();
    event->Attempts = attempts;
    event->TimeMs = milliseconds(spent);
    silentReconnectEvents.push_back(event);
    return Close();
  }
  // An existing line means that an attempt is under way, perhaps one that waits for the server to
  // find the session.
  if (line || now() < nextAttempt) return;
  ++attempts;
  connect();
}

void DroskSocket::ping() {
  // A line exists here, because step() comes this way only while the connection is neither closed
  // nor being restored. It may still be opening.
  if (line->State() != SocketState::Open) return;
  const double since = now() - lastPingTime;
  if (waitingForPong) {
    // If the last ping took 40 ms and the current one has waited 2 seconds, the latency reads 2000
    // until the answer replaces it.
    latencyAverage = std::max(latencyAverage, milliseconds(since));
    if (since < PongTimeout) return;
    failure = std::make_error_code(std::errc::timed_out);
    fail();
  } else if (since >= PING_DELAY) {
    // Pings bypass the queue and use number 0, so they are neither acknowledged nor repeated.
    line->Send(RawMessage{0, RawFlags::PingPong, pingMessage}.ToBytes());
    lastPingTime = now();
    waitingForPong = true;
  }
}

// ---- Frames

void DroskSocket::Write(const ObjectPtr& message) {
  if (closed) return;
  writeQueue.push_back({++lastRequestID, RawFlags::CLEAR, JSON::ToJSON(Value(message))});
  sendWhatWaits();
}

void DroskSocket::sendWhatWaits() {
  while (line && line->State() == SocketState::Open && !writeQueue.empty()) {
    // Until the server has found the session again, it accepts only the request to resume the session.
    if (mendingSince && !(writeQueue.front().Flags & RawFlags::ReconnectSession)) return;
    RawMessage write = std::move(writeQueue.front());
    writeQueue.pop_front();
    line->Send(write.ToBytes());
    // Other frames needn't be kept: opened() makes a new request to resume, and an acknowledgment
    // is renewed when the server repeats its message.
    if (requireRequestAcknowledgement && write.Flags == RawFlags::CLEAR)
      unackedWrites.emplace(write.RequestID, std::move(write));
  }
}

void DroskSocket::receive(const std::string& bytes) try {
  cutter.Add(bytes);
  // A frame can make take() close the connection. The frames behind it are then ignored.
  while (line) {
    const std::optional<RawMessage> frame = cutter.Next();
    if (!frame) return;
    take(*frame);
  }
} catch (const std::exception&) {
  // The exception isn't logged, here and in take(), because it may quote the session's token.
  LogWarning("The game server has sent what can't be a frame.");
  exception = std::current_exception();
  fail();
}

void DroskSocket::take(const RawMessage& frame) {
  if (frame.IsPingPong()) {
    if (std::exchange(waitingForPong, false)) latencyAverage = milliseconds(now() - lastPingTime);
    return;
  }
  if (frame.Flags & RawFlags::ConnectionError) {
    LogWarning("Received Connection Error {}", ForLog(frame.Body));
    return Close();
  }
  if (frame.Flags & RawFlags::AcknowledgeRequest) {
    unackedWrites.erase(frame.RequestID);
    return;
  }
  // The first grant arrives while nothing is being restored, so it goes on to readQueue, where
  // OpenSession finds it.
  if (frame.Flags & RawFlags::GrantedSession && mendingSince) return mended();
  if (writeQueue.size() > mostWaiting) throw std::runtime_error("The server speaks of a session that it hasn't found.");

  const auto acknowledges = [&](const RawMessage& write) {
    return write.Flags == RawFlags::AcknowledgeRequest && write.RequestID == frame.RequestID;
  };
  // After number 12, a frame with number 11 is a repetition. It is skipped if the server asked for
  // that, or if its acknowledgment still waits in writeQueue, which shows that it was handled.
  // Otherwise it is read again.
  const bool isRepeated = frame.RequestID != 0 && frame.RequestID <= highestProcessedRequestID;
  const bool isAnswered = std::ranges::any_of(writeQueue, acknowledges);
  if (!isRepeated || !(dropDuplicateReads || isAnswered)) {
    highestProcessedRequestID = std::max(highestProcessedRequestID, frame.RequestID);
    try {
      for (ObjectPtr& message : frame.Messages()) readQueue.push_back(std::move(message));
    } catch (const Unparseable&) {
      // A newer server may have changed the message. This is logged only once, however many such messages come.
      if (!std::exchange(hasMissedMessage, true)) LogWarning("The game server has sent a message that can't be read.");
    } catch (const std::exception&) {
      // Connecting again wouldn't help, because the server would only repeat the message.
      LogWarning("The game server has sent a damaged message.");
      exception = std::current_exception();
      return Close();
    }
  }
  // A repeated message is acknowledged again, because the server must have missed the first acknowledgment.
  if (!requireRequestAcknowledgement || isAnswered) return;
  // The number is the one the server gave its frame, not one from lastRequestID.
  writeQueue.push_back({frame.RequestID, RawFlags::AcknowledgeRequest, ""});
  sendWhatWaits();
}

ObjectPtr DroskSocket::Read() {
  if (readQueue.empty()) return nullptr;
  ObjectPtr message = std::move(readQueue.front());
  readQueue.pop_front();
  return message;
}

// This works after Close() too, which lets listeners get the SilentReconnectFailed that step()
// queues just before closing.
ObjectPtr DroskSocket::TryDequeueSilentReconnectEvent() {
  if (silentReconnectEvents.empty()) return nullptr;
  ObjectPtr event = std::move(silentReconnectEvents.front());
  silentReconnectEvents.pop_front();
  return event;
}

DESCRIBE(SilentReconnectStarted, KVLEvent)
DESCRIBE(SilentReconnectSucceded, KVLEvent)
DESCRIBE(SilentReconnectFailed, KVLEvent)

}  // namespace framework::online
