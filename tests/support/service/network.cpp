/*
 * Connects the sockets and requests of `wire` with the handlers and listeners of the services. A
 * request goes through answer(); if that accepts a socket, open() creates its peer, whose frames
 * then pass through receive() and tell() to the line's listener. Frames of the services go from
 * Peer::Send() through send() into a queue that flush() empties, at once or in a later Step().
 * strike() decides in both directions whether a failure happens. Visitors are peers without a
 * socket: they skip the queues, the records and the failures.
 */
#include "support/service/network.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <iterator>
#include <utility>

#include "platform/net/tls.h"
#include "runtime/clock.h"

namespace standin {
namespace {

// Used as a delay in seconds, this is about 116 days, so the client has to give up by itself.
constexpr double never = 1e7;
// Fault::Reorder holds a frame back until the next one is sent, but for this many seconds at most.
constexpr double patience = 0.5;

// An empty `part` is found in every text, so a filter that is left empty lets everything through.
bool holds(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Without a "?", find() returns npos, and substr() keeps the whole target.
std::string pathOf(const TestRequest& request) { return request.target.substr(0, request.target.find('?')); }

std::vector<std::string> allAbout(const std::vector<std::string>& texts, std::string_view about) {
  std::vector<std::string> found;
  std::ranges::copy_if(texts, std::back_inserter(found), [&](const std::string& text) { return holds(text, about); });
  return found;
}

// Returns `failure.text` or, if that is empty, half of the text. Doesn't cut a UTF-8 character in two: that would break
// the websocket before anybody reads the frame.
std::string corrupted(std::string text, const Failure& failure) {
  if (!failure.text.empty()) return failure.text;
  // A byte of the form 10xxxxxx continues a character, so the cut moves back to where that
  // character starts. "aéb" has four bytes; byte 2 is the second half of "é", so the cut moves to
  // 1 and leaves "a".
  std::size_t half = text.size() / 2;
  while (half > 0 && (text[half] & 0xC0) == 0x80) --half;
  text.resize(half);
  return text;
}

// Also fills `certificate` and `trust`. The constructor passes members for them that are declared
// before `wire`, so they exist by the time this runs.
std::optional<TestIdentity> trustedIdentity(bool encrypted, std::string& certificate, Subscription& trust) {
  if (!encrypted) return std::nullopt;
  const TestAuthority authority;
  certificate = authority.Certificate();
  trust = TrustAuthority(certificate);
  return authority.Issue("localhost");
}

}  // namespace

// ---- Peers

Peer::Peer(Network& network, Line line, std::optional<Wire::Socket> socket)
    : network(network), line(line), socket(std::move(socket)) {}

void Peer::Send(std::string frame) {
  if (isGone) return;
  // Failures and onSending apply on this path only; a visitor's frame is heard at once and
  // unchanged.
  if (socket) return network.send(*this, std::move(frame));
  heard.push_back(std::move(frame));
}

void Peer::Close(int code) {
  if (isGone) return;
  if (!socket) return Leave();
  // Stops further sending, also of frames that still wait in the queue. The peer stays in the
  // network's list until forget() runs.
  isGone = true;
  socket->close(code);
}

// Goes around receive(), so the frame isn't recorded in Frames() and no failure can hit it.
void Peer::Say(const std::string& frame) { network.tell(shared_from_this(), frame); }

void Peer::Leave() { network.forget(shared_from_this()); }

std::vector<std::string> Peer::Heard(std::string_view about) const { return allAbout(heard, about); }

// ---- Addresses, handlers and peers

Network::Network(Options options)
    : encrypted(options.encrypted),
      wire(options.port, trustedIdentity(encrypted, authority, trust),
           {.answer = std::bind_front(&Network::answer, this), .open = std::bind_front(&Network::open, this)}) {}

Network::~Network() = default;

std::string Network::Address(std::string_view target) const {
  return fmt::format("{}://localhost:{}{}", encrypted ? "https" : "http", Port(), target);
}

std::string Network::SocketAddress(std::string_view target) const {
  return fmt::format("{}://localhost:{}{}", encrypted ? "wss" : "ws", Port(), target);
}

void Network::Serve(std::string path, std::string bytes, HttpHeaders headers) {
  const TestAnswer file{.headers = std::move(headers), .body = std::move(bytes), .ranges = true};
  const Handler serve = [file](const TestRequest&) { return file; };
  // Assigns the whole map of methods. A POST handler set earlier is gone, and such a request now
  // gets status 400 and a complaint.
  handlers[std::move(path)] = {{"GET", serve}, {"HEAD", serve}};
}

void Network::On(std::string_view method, std::string path, Handler handler) {
  handlers[std::move(path)][std::string(method)] = std::move(handler);
}

void Network::On(Line line, std::string path, Listener listener) {
  socketPaths[std::move(path)] = line;
  // A line has one listener. A second call for the same line replaces it for the earlier paths,
  // too.
  listeners[line] = std::move(listener);
}

// Includes visitors, unlike clients(), which wants open sockets but accepts peers that haven't
// shown a token. Both return copies, so callers can loop while peers come and go.
std::vector<PeerPtr> Network::Peers(Line line, std::string_view account) const {
  std::vector<PeerPtr> found;
  std::ranges::copy_if(peers, std::back_inserter(found), [&](const PeerPtr& peer) {
    return peer->line == line && !peer->account.empty() && (account.empty() || peer->account == account);
  });
  return found;
}

std::vector<PeerPtr> Network::clients(Line line, std::string_view account) const {
  std::vector<PeerPtr> found;
  std::ranges::copy_if(peers, std::back_inserter(found), [&](const PeerPtr& peer) {
    return peer->line == line && peer->socket && !peer->isGone && (account.empty() || peer->account == account);
  });
  return found;
}

PeerPtr Network::Visit(Line line) { return peers.emplace_back(new Peer(*this, line, std::nullopt)); }

void Network::Step() {
  // Takes in what has arrived first; the loop then sends delayed frames that have become due.
  wire.Step();
  for (const PeerPtr& peer : peers) flush(*peer);
}

// ---- Requests

std::optional<TestAnswer> Network::answer(const TestRequest& request) {
  // An upgrade on an unknown path is treated as an ordinary web request, which usually ends with
  // status 404.
  const auto socket = request.headers.Find("Upgrade") ? socketPaths.find(pathOf(request)) : socketPaths.end();
  const bool opens = socket != socketPaths.end();
  // Runs before the check of `isAway`, so it hears requests that are then broken off, and may
  // itself call GoAway() in time for this one.
  if (onHeard) onHeard(opens ? socket->second : Line::Web, request.target);
  if (isAway) return std::nullopt;
  requests.push_back(request);
  const std::string* token = request.headers.Find("kvl_platform_token");
  const std::string caller = token ? *token : "";

  // A request names no account, so strike() looks for the failure's account id within the token.
  if (const auto failure = strike(Moment::Before, opens ? socket->second : Line::Web, request.target, caller)) {
    return TestAnswer{
        .status = failure->status, .body = failure->text, .delay = failure->fault == Fault::Ignore ? never : 0};
  }
  if (opens) return TestAnswer{.status = Wire::SwitchingProtocols};

  TestAnswer answer = carryOut(request);
  if (onSending) onSending(Line::Web, request.target, answer.body);
  const auto failure = strike(Moment::After, Line::Web, request.target, caller);
  if (!failure) return answer;
  switch (failure->fault) {
    case Fault::HangUp:
      return std::nullopt;
    case Fault::Repeat:
      // The client gets the second answer; the first one is discarded.
      return carryOut(request);
    case Fault::Corrupt:
      answer.body = corrupted(std::move(answer.body), *failure);
      return answer;
    default:
      // For requests, Reorder has no next frame to wait for and works like Delay.
      answer.delay = failure->fault == Fault::Drop ? never : failure->seconds;
      return answer;
  }
}

TestAnswer Network::carryOut(const TestRequest& request) {
  const auto path = handlers.find(pathOf(request));
  if (path == handlers.end()) return {.status = 404};
  const auto handler = path->second.find(request.method);
  try {
    // Thrown within the try block, so a wrong method becomes a complaint, whereas an unknown path
    // is a plain 404.
    if (handler == path->second.end()) throw std::invalid_argument("This address takes another method.");
    return handler->second(request);
  } catch (const Refusal& refusal) {
    return {.status = refusal.status, .body = refusal.body};
  } catch (const std::exception& thrown) {
    Complain(fmt::format("{} {}: {}", request.method, path->first, thrown.what()));
    return {.status = 400, .body = thrown.what()};
  }
}

// ---- Frames

Wire::Listener Network::open(const TestRequest& request, Wire::Socket socket) {
  const PeerPtr peer = peers.emplace_back(new Peer(*this, socketPaths.at(pathOf(request)), std::move(socket)));
  // Both callbacks hold the pointer, which keeps the peer alive after forget() has removed it from
  // the list.
  return {.onFrame = std::bind_front(&Network::receive, this, peer),
          .onGone = std::bind_front(&Network::forget, this, peer)};
}

void Network::receive(const PeerPtr& peer, const std::string& frame) {
  if (onHeard && !peer->isGone) onHeard(peer->line, frame);
  // Checked after onHeard, which may have broken this very connection.
  if (peer->isGone) return;
  // Frames that a failure is about to swallow are recorded as well.
  frames[peer->line].push_back(frame);
  const auto failure = strike(Moment::Before, peer->line, frame, peer->account);
  if (!failure) return tell(peer, frame);
  if (failure->fault == Fault::Ignore) return;
  peer->isGone = true;
  peer->socket->hangUp();
}

void Network::tell(const PeerPtr& peer, const std::string& frame) {
  if (peer->isGone) return;
  try {
    listeners.at(peer->line).onFrame(peer, frame);
  } catch (const std::exception& thrown) {
    // 60 characters are enough to recognize the frame, and too few to contain a token.
    Complain(fmt::format("{}...: {}", frame.substr(0, 60), thrown.what()));
  }
}

void Network::forget(const PeerPtr& peer) {
  // The parameter may refer to a pointer that goes away during the removal; this copy keeps the
  // peer alive until the listener returns.
  const PeerPtr kept = peer;
  kept->isGone = true;
  // The listener runs only if the peer was still listed, so a second call has no effect.
  if (std::erase(peers, kept)) listeners.at(kept->line).onGone(kept);
}

void Network::send(Peer& peer, std::string frame) {
  if (onSending) onSending(peer.line, "", frame);
  const double now = Clock::Main().RealTime();
  double until = now;
  if (const auto failure = strike(Moment::After, peer.line, frame, peer.account)) {
    switch (failure->fault) {
      case Fault::Delay:
        // Later frames line up behind this one. If it is delayed from 10 to 11, a frame sent at
        // 10.2 also leaves at 11 or later.
        until += failure->seconds;
        break;
      case Fault::Repeat:
        peer.delayed.push_back({frame, now});
        break;
      case Fault::Reorder:
        // Only one frame is held back at a time. Another one that is hit goes out normally, and
        // thereby releases the first.
        if (peer.overtaken) break;
        peer.overtaken = {std::move(frame), now + patience};
        return;
      case Fault::Corrupt:
        frame = corrupted(std::move(frame), *failure);
        break;
      case Fault::HangUp:
        peer.isGone = true;
        return peer.socket->hangUp();
      default:
        return;
    }
  }
  peer.delayed.push_back({std::move(frame), until});
  // The held frame is due now, but flush() appends it after the one just queued. If A is held at
  // 10 and B is sent at 10.1, the client gets B, then A.
  if (peer.overtaken) peer.overtaken->until = now;
  flush(peer);
}

void Network::flush(Peer& peer) {
  const double now = Clock::Main().RealTime();
  if (peer.overtaken && peer.overtaken->until <= now) peer.delayed.push_back(*std::exchange(peer.overtaken, {}));
  // Stops at the first frame that isn't due, which keeps the order. A visitor's queue stays empty,
  // so its missing socket isn't touched.
  for (; !peer.isGone && !peer.delayed.empty() && peer.delayed.front().until <= now; peer.delayed.pop_front())
    peer.socket->send(std::move(peer.delayed.front().frame));
}

// ---- What clients have sent

std::vector<TestRequest> Network::Requests(std::string_view about) const {
  std::vector<TestRequest> found;
  std::ranges::copy_if(requests, std::back_inserter(found),
                       [&](const TestRequest& request) { return holds(request.target, about); });
  return found;
}

std::vector<std::string> Network::Frames(Line line, std::string_view about) const {
  // at() would throw for a line on which no client has sent a frame yet.
  return frames.contains(line) ? allAbout(frames.at(line), about) : std::vector<std::string>();
}

// Counts clients that haven't registered, but no visitors.
int Network::Connections(Line line) const { return static_cast<int>(clients(line, "").size()); }

void Network::Complain(std::string text) { complaints.push_back(std::move(text)); }

std::vector<std::string> Network::TakeComplaints() { return std::exchange(complaints, {}); }

// ---- Simulated failures

void Network::Fail(Failure failure) { failures.push_back(std::move(failure)); }

// Frames that are already delayed or held back still arrive later, and Struck() keeps its count.
void Network::StopFailing() { failures.clear(); }

std::optional<Failure> Network::strike(Moment moment, Line line, std::string_view text, std::string_view account) {
  for (Failure& failure : failures) {
    // Each kind of fault belongs to one moment, so a failure can't strike the same request both
    // before and after it is carried out.
    const bool isEarly = failure.fault == Fault::Ignore || failure.fault == Fault::Refuse;
    if (failure.times <= 0 || failure.line != line || isEarly != (moment == Moment::Before)) continue;
    if (!holds(text, failure.about) || !holds(account, failure.account)) continue;
    // Rolled only when everything else fits, so unrelated traffic doesn't use up random numbers.
    // If the roll fails, the later failures in the list still get their chance.
    if (!std::bernoulli_distribution(failure.chance)(dice)) continue;
    --failure.times;
    ++struck;
    return failure;
  }
  return std::nullopt;
}

void Network::HangUp(Line line, std::string_view account) {
  for (const PeerPtr& peer : clients(line, account)) {
    // Set first, so that nothing more is sent or handled while the socket breaks. The service
    // learns of it through forget().
    peer->isGone = true;
    peer->socket->hangUp();
  }
}

void Network::Close(Line line, int code, std::string_view account) {
  for (const PeerPtr& peer : clients(line, account)) peer->Close(code);
}

void Network::Inject(Line line, const std::string& frame, std::string_view account) {
  // Goes straight to the socket, past onSending, the failures and the queue, so it can overtake
  // delayed frames.
  for (const PeerPtr& peer : clients(line, account)) peer->socket->send(frame);
}

void Network::HangUp() {
  for (const Line line : {Line::Platform, Line::Lobby, Line::Match}) HangUp(line);
}

void Network::GoAway() {
  // Set before the connections break, so that a client that reconnects at once is turned away.
  isAway = true;
  HangUp();
}

}  // namespace standin
