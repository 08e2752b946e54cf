#include "client/online/sockets/live_connection.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/online/sockets/joining.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "foundation/json/json.h"
#include "foundation/messages/chat.h"
#include "foundation/messages/live_match.h"
#include "runtime/log.h"
#include "runtime/ticks.h"

namespace client::online {
namespace {

constexpr std::size_t prefixLength = 8;
// Added to the size of each frame that counts towards MostBytes, because even an empty frame takes time to process.
constexpr std::size_t leastBytes = 50;
// The maximum number of JSON values in a frame, as estimated by partsOf(). A frame with more values would take seconds
// to read. A whole match with seven seats has about 16,000 values.
constexpr int mostParts = 150'000;
constexpr int pongPrefix = 90000000, ackPrefix = 91000000, errorPrefix = 92000000;

// Returns nullopt unless the text is eight digits.
std::optional<int> readCounter(std::string_view text) {
  const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
  if (text.size() != prefixLength || !std::ranges::all_of(text, isDigit)) return std::nullopt;
  return std::stoi(std::string(text));
}

// Estimates the number of values in a JSON text. Counts its commas, except those inside strings.
int partsOf(std::string_view frame) {
  int parts = 0;
  bool isText = false;
  for (std::size_t at = 0; at < frame.size(); ++at) {
    if (frame[at] == '\\')
      ++at;  // skips the next letter
    else if (frame[at] == '"')
      isText = !isText;
    else if (frame[at] == ',' && !isText)
      ++parts;
  }
  return parts;
}

// Returns nullptr unless the text is a message of this class.
template <class Message>
std::shared_ptr<Message> readAs(std::string_view text) {
  Value message;
  return JSON::TryDeserialize(text, message) ? message.AsObject<Message>() : nullptr;
}

// Returns whether the text is a complete message of a class that only later versions know.
bool isForeign(std::string_view text) {
  Value::Map message;
  if (!JSON::TryDeserialize(text, message)) return false;
  const Value* name = message.Find("name");
  return name && name->As<std::string>() && message.Find("value") && !classes::FindMessage(*name->As<std::string>());
}

template <class... Message>
bool isOneOf(const Value& message) {
  return (message.AsObject<Message>() || ...);
}

bool requiresAck(const Value& message) {
  return !isOneOf<AckMsg, PingMsg, JoinGameSession, ReJoinGameSession, ServerResign, ResignPBMGame,
                  LeaveWithoutResigningSession, GetGameChat, AddGameChat>(message);
}

}  // namespace

LiveConnection::LiveConnection(std::unique_ptr<KVLWebSocket> joined, KVLPlayerSession seat)
    : socket(std::move(joined)), seat(std::move(seat)), lastPingTime(TickCount()) {
  listening = {socket->OnOpen.Listen([this] { handleOpen(); }), socket->OnClose.Listen([this](int) { handleClose(); }),
               socket->ListenToMessages([this](const std::string& frame) { handleMessage(frame); })};
  if (socket->ReadyState() == SocketState::Closed) handleClose();
}

LiveConnection::~LiveConnection() = default;

bool LiveConnection::Joined() const {
  return !socket->Disposed() && !Reconnecting() && socket->ReadyState() == SocketState::Open;
}

// While the connection is down, this class keeps the messages and doesn't pass them to the socket. The socket would
// send them as soon as it is open, before handleOpen() has sent the message that joins the match again.
void LiveConnection::Write(const Value& message) {
  if (socket->Disposed()) return LogInfo("[VarneOnlineMatch] tried to Write on a disposed socket");
  std::string frame = JSON::ToJSON(message);
  if (requiresAck(message)) {
    bytes = 0;
    ++clientCounter;
    frame = unacknowledged[clientCounter] = fmt::format("{:08}{}", clientCounter, frame);
  } else if (!Joined()) {
    heldBack.push_back(frame);
  }
  if (Joined()) socket->Write(std::move(frame));
}

ObjectPtr LiveConnection::TakeMessage() {
  if (arrived.empty()) return nullptr;
  ObjectPtr oldest = std::move(arrived.front());
  arrived.pop_front();
  return oldest;
}

void LiveConnection::handleMessage(std::string_view frame) {
  // Counts every frame, even an empty or repeated one, because each takes some time to process.
  if ((bytes += frame.size() + leastBytes) > MostBytes || partsOf(frame) > mostParts) return AskForReload();
  const std::optional<int> prefix = readCounter(frame.substr(0, prefixLength));
  if (!prefix) return LogWarning("[VarneOnlineMatch] Ignoring a frame that doesn't begin with a number");
  const std::string_view body = frame.substr(prefixLength);
  reconnectsWithoutSuccess = 0;

  if (prefix == pongPrefix) {
    if (std::exchange(waitingForPong, false)) latencyAverage = TicksSince(lastPingTime);
  } else if (prefix == ackPrefix) {
    const auto ack = readAs<AckMsg>(body);
    if (const auto counter = ack ? readCounter(ack->counter) : std::nullopt) unacknowledged.erase(*counter);
  } else if (prefix == errorPrefix) {
    if (const auto error = readAs<GameError>(body)) handleGameError(error->error);
  } else {
    AckMsg ack;
    ack.counter = frame.substr(0, prefixLength);
    if (Joined()) socket->Write(ack);
    handleNumbered(*prefix, body);
  }
}

void LiveConnection::handleNumbered(int number, std::string_view body) {
  const ObjectPtr message = readAs<NetworkMessageEvent>(body);
  // Messages with an old number are usually ignored. But if the host refuses the player, the connection must end. The
  // host may then send an old number, because it may have lost count of its messages.
  if (const auto* refusal = dynamic_cast<const JoinGameError*>(message.get()); refusal && number <= currentCounter)
    return endWithError(refusal->error);
  if (number < currentCounter || outOfOrderMessages.contains(number)) return;
  if (!message && isForeign(body)) {
    LogInfo("[VarneOnlineMatch] Message {} is of an unknown class and passed over", number);
  } else if (!message) {
    // All later messages would wait for this one. It has been acknowledged, so it won't be sent again, and only a
    // reload of the match helps.
    LogWarning("[VarneOnlineMatch] Message {} can't be read", number);
    return AskForReload();
  }

  if (number == currentCounter || outOfOrderMessages.empty()) gapSince = TickCount();
  outOfOrderMessages[number] = message;
  for (; auto next = outOfOrderMessages.extract(currentCounter); ++currentCounter)
    if (next.mapped()) arrived.push_back(std::move(next.mapped()));
}

void LiveConnection::handleGameError(const std::string& error) {
  if (error == "Fast Reconnect Window Closed")
    giveUp(ReconnectBehaviour::ReloadPlaymat);
  else
    endWithError(Duplicate);
}

void LiveConnection::handleOpen() {
  socket->Write(JoinMessage(seat, Joining::Fast, "VarneOnlineMatch.handleOpen(reconnecting)"));
  for (const auto& [counter, frame] : unacknowledged) socket->Write(frame);
  for (std::string& frame : std::exchange(heldBack, {})) socket->Write(std::move(frame));
  reconnectingSince.reset();
  lastPingTime = TickCount();
  latencyAverage = 0;
  waitingForPong = false;
}

void LiveConnection::handleClose() {
  if (socket->Disposed() || paused) return;
  if (!Reconnecting()) return initializeReconnect();
  if (TicksSince(*reconnectingSince) >= MAX_RECONNECT_MILLISECONDS || reconnectsWithoutSuccess >= MaxReconnects)
    giveUp(ReconnectBehaviour::ReloadPlaymat);
}

void LiveConnection::Update(bool networkAvailable) {
  if (behaviour != ReconnectBehaviour::None || socket->Disposed() || paused) return;
  watchNetwork(networkAvailable);
  watchGap();
  // Waits for the network, which may be back in a moment. Without it, all attempts would fail at once.
  if (networkAvailable && std::exchange(startReconnect, false) && !Reconnecting()) {
    reconnectingSince = TickCount();
    reconnect();
  }
  // Pauses between attempts, because a service that restarts refuses each one at once, and is back in a moment.
  if (networkAvailable && Reconnecting() && socket->ReadyState() == SocketState::Closed &&
      TicksSince(triedAt) >= ReconnectPause)
    reconnect();
  if (!Reconnecting())
    ping();
  else if (TicksSince(*reconnectingSince) >= MAX_RECONNECT_MILLISECONDS)
    giveUp(ReconnectBehaviour::ReturnToMainMenu);
}

void LiveConnection::watchNetwork(bool available) {
  if (available)
    networkLostSince.reset();
  else if (!networkLostSince)
    networkLostSince = TickCount();
  else if (TicksSince(*networkLostSince) >= NetworkLostTimeout)
    giveUp(ReconnectBehaviour::ReturnToMainMenu);
}

// Notices when a message has been missing for too long. Pongs still arrive meanwhile, so nothing else would notice.
void LiveConnection::watchGap() {
  if (!Joined()) gapSince = TickCount();
  if (outOfOrderMessages.empty() || TicksSince(gapSince) < GapTimeout || gameOver) return;
  LogWarning("[VarneOnlineMatch] Message {} hasn't arrived", currentCounter);
  AskForReload();
}

void LiveConnection::ping() {
  const int sinceLast = TicksSince(lastPingTime);
  if (!Joined() || sinceLast < PING_DELAY) return;
  if (waitingForPong) {
    latencyAverage = std::max(latencyAverage, sinceLast);
    if (latencyAverage >= RECONNECT_LATENCY_THRESHOLD) initializeReconnect();
    return;
  }
  lastPingTime = TickCount();
  waitingForPong = true;
  socket->Write(PingMsg());
}

void LiveConnection::initializeReconnect() {
  if (gameOver) return;
  if (reconnectsWithoutSuccess < MaxReconnects) {
    startReconnect = true;
    return;
  }
  LogError("We've reconnected {} times without getting anything from the server, assuming we're in a bad state...",
           reconnectsWithoutSuccess);
  giveUp(ReconnectBehaviour::ReloadPlaymat);
}

// Opens the connection again. `outOfOrderMessages` isn't cleared: these messages have been acknowledged, so the server
// won't send them again.
void LiveConnection::reconnect() {
  ++reconnectsWithoutSuccess;
  triedAt = TickCount();
  socket->Reconnect();
}

void LiveConnection::giveUp(ReconnectBehaviour how) {
  reconnectingSince.reset();
  if (!gameOver && behaviour == ReconnectBehaviour::None) behaviour = how;
}

void LiveConnection::AskForReload() {
  hasAskedForReload |= behaviour == ReconnectBehaviour::None;
  giveUp(ReconnectBehaviour::ReloadPlaymat);
}

void LiveConnection::endWithError(std::string error) {
  if (behaviour == ReconnectBehaviour::None) gameErrorMessage = std::move(error);
  giveUp(ReconnectBehaviour::ReturnToMainMenu);
  Dispose();
}

void LiveConnection::Pause() {
  paused = true;
  reconnectingSince.reset();
  networkLostSince.reset();
  socket->Close();
}

void LiveConnection::Resume() {
  if (std::exchange(paused, false)) initializeReconnect();
}

void LiveConnection::Dispose() {
  reconnectingSince.reset();
  socket->Dispose();
}

}  // namespace client::online
