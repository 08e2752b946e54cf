/*
 * Keeps a numbered stream of messages alive across broken connections. Send() stores each frame
 * before it passes it to the peer, so frames sent between Break() and Resume() wait in the map and
 * go out on Resume(). Receive() removes what the client acknowledges and filters out repeats.
 * Step() must be called regularly, since it alone resends after silence and ends a line that stays
 * broken for over 30 seconds.
 */
#include "support/service/numbered_line.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "runtime/clock.h"
#include "support/service/plain.h"

namespace standin {
namespace {

constexpr std::size_t digits = 8;
constexpr double reconnectWindow = 30;
constexpr double resendAfterSeconds = 2;
constexpr int resendAfterSteps = 30;

constexpr std::string_view uncountedMessages[] = {
    "AckMsg", "PingMsg", "ServerResign", "ResignPBMGame", "LeaveWithoutResigningSession", "GetGameChat", "AddGameChat"};

}  // namespace

void NumberedLine::Begin(PeerPtr to) {
  *this = {};
  peer = std::move(to);
  isOpen = true;
}

bool NumberedLine::Resume(PeerPtr to) {
  if (!isOpen) return false;
  peer = std::move(to);
  sendUnacknowledged();
  return true;
}

void NumberedLine::Break() {
  peer = nullptr;
  brokenAt = Clock::Main().RealTime();
}

void NumberedLine::End() {
  isOpen = false;
  unacknowledged.clear();
}

void NumberedLine::Send(std::string_view message) {
  if (!isOpen) return;
  // Only the first waiting frame starts the wait. Otherwise a steady flow of messages would put
  // off the resending of a lost one forever.
  if (unacknowledged.empty()) waitAnew();
  // The zeros in front make the map's text order the order of sending: "00000009" comes before
  // "00000010", so sendUnacknowledged() repeats frames in sequence.
  const std::string number = fmt::format("{:08}", next++);
  const std::string& frame = unacknowledged[number] = number + std::string(message);
  if (peer) peer->Send(frame);
}

std::optional<std::string> NumberedLine::Receive(const std::string& frame) {
  // For a frame of digits alone the search gives npos, which substr() would reject as out of
  // range, so it is cut to the frame's size.
  const std::size_t prefix = std::min(frame.find_first_not_of("0123456789"), frame.size());
  if (prefix != 0 && prefix != digits) throw std::invalid_argument("A counter has eight digits.");
  const std::string counter = frame.substr(0, prefix);
  const json::value message = json::parse(frame.substr(prefix));
  const std::string name = TextIn(message, "name");
  if (counter.empty() != (std::ranges::count(uncountedMessages, name) > 0)) {
    throw std::invalid_argument(counter.empty() ? "This needs a counter." : "This takes no counter.");
  }

  if (name == "PingMsg") {
    peer->Send(std::string(Pong) + Envelope("PongMsg", json::object()));
    return std::nullopt;
  }
  if (name == "AckMsg") {
    unacknowledged.erase(TextIn(Member(message, "value"), "counter"));
    waitAnew();
    return std::nullopt;
  }
  if (!counter.empty()) {
    peer->Send(std::string(Acknowledgement) + Envelope("AckMsg", json::object{{"counter", counter}}));
    // The acknowledgement goes out before this check, because a repeated frame may mean that the
    // client missed the first one.
    if (!counted.insert(counter).second) return std::nullopt;
  }
  return frame.substr(prefix);
}

void NumberedLine::Step() {
  const double now = Clock::Main().RealTime();
  if (!peer) {
    if (now - brokenAt > reconnectWindow) End();
  } else if (!unacknowledged.empty() && ++quietSteps >= resendAfterSteps && now - quietSince >= resendAfterSeconds) {
    sendUnacknowledged();
  }
}

void NumberedLine::waitAnew() {
  quietSince = Clock::Main().RealTime();
  quietSteps = 0;
}

void NumberedLine::sendUnacknowledged() {
  waitAnew();
  for (const auto& [number, frame] : unacknowledged) peer->Send(frame);
}

}  // namespace standin
