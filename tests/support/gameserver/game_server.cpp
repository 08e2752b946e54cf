/*
 * Runs a TLS game server inside the calling process: bytes from each connection are cut into
 * frames, and `take` routes every frame to session setup, to login or to an answer registered by
 * message name. A Session outlasts its connection: it refers to the channel weakly and keeps sent
 * messages until they are acknowledged, so that a resumed session gets them again. The public
 * methods and the connection coroutines share one State without locks, because the main loop polls
 * the listener's context. Clients are therefore served only after JoinLoop.
 */
#include "support/gameserver/game_server.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <functional>
#include <map>
#include <optional>
#include <type_traits>
#include <utility>

#include "platform/storage/cipher.h"
#include "runtime/loop.h"
#include "support/gameserver/account.h"
#include "support/gameserver/rankings.h"
#include "support/gameserver/service.h"
#include "support/servers/test_listener.h"
#include "support/service/plain.h"

namespace standin {
namespace {

using framework::online::FrameCutter;
using framework::online::RawFlags;
using framework::online::RawMessage;

// A channel that passes on bytes as they arrive.
template <class Stream>
class ByteChannel final : public Channel {
 public:
  explicit ByteChannel(Stream stream) : stream(std::move(stream)) {}

  asio::awaitable<void> Open() override { co_return; }
  asio::awaitable<int> Read(std::function<void(std::string)> onBytes) override {
    std::string buffer(8192, '\0');
    // The loop has no exit of its own: with `use_awaitable`, a closed or broken connection makes
    // the read throw, which ends the coroutine.
    while (true) {
      const std::size_t size = co_await stream.async_read_some(asio::buffer(buffer), asio::use_awaitable);
      onBytes(buffer.substr(0, size));
    }
  }

 protected:
  PlainStream& lowest() override { return boost::beast::get_lowest_layer(stream); }
  // `bytes` is taken by value so that the coroutine owns the buffer while the write is suspended.
  asio::awaitable<void> write(std::string bytes) override {
    co_await asio::async_write(stream, asio::buffer(bytes), asio::use_awaitable);
  }
  // Closes only the sending direction, so that a client that was refused can still read the reason.
  asio::awaitable<void> writeClose(int) override {
    lowest().shutdown(PlainStream::shutdown_send);
    co_return;
  }

 private:
  Stream stream;
};

// What the server knows about a client even after the connection has broken.
struct Session {
  std::string token = NewID();
  // Null until sign-in succeeds, and again once another session takes over the account.
  const Account* account = nullptr;
  std::string clientVersion;
  // Made once per session, so every login attempt in the session uses the same salt.
  std::string salt = NewID();
  std::weak_ptr<Channel> line;
  std::uint32_t lastSent = 0;
  std::uint32_t highestTaken = 0;
  // Ordered by id, so that `resume` repeats messages in the order in which they were first sent.
  std::map<std::uint32_t, std::string> unacknowledged;
};
using SessionPtr = std::shared_ptr<Session>;

// Returns the account's screen name and friend code.
json::value attributesOf(const Account& account) {
  return json::array{json::object{{"name", 10360}, {"value", account.screenName}},
                     json::object{{"name", 10361}, {"value", account.friendCode}}};
}

}  // namespace

struct GameServer::State {
  State(GameServer& server, Accounts& accounts, int port)
      : server(server),
        accounts(accounts),
        identity(TestAuthority().Issue("kvl")),
        listener(identity, static_cast<asio::ip::port_type>(port)) {
    // `verify_peer` makes the server ask for a client certificate, and the callback accepts
    // whichever one is shown. A client without one still completes the handshake, which leaves the
    // decision to `Serve`.
    listener.tls.set_verify_mode(asio::ssl::verify_peer);
    listener.tls.set_verify_callback([](bool, asio::ssl::verify_context&) { return true; });
    listener.StartWithoutThread(*this);
  }

  template <class Stream>
  asio::awaitable<void> Serve(Stream stream) {
    if constexpr (std::is_same_v<Stream, TlsStream>)
      if (server.wantsCertificate && !SSL_get0_peer_certificate(stream.native_handle())) co_return;
    const auto line = std::make_shared<ByteChannel<Stream>>(std::move(stream));
    // Lives as long as the connection, because one read can end in the middle of a frame or
    // contain several frames.
    FrameCutter cutter;
    SessionPtr session;
    // The lambda may refer to these locals because `Read` is awaited here. `take` sets `session`
    // through its reference, and later frames of this connection then find it.
    co_await line->Read([&](const std::string& bytes) {
      cutter.Add(bytes);
      while (const std::optional<RawMessage> frame = cutter.Next()) take(line, session, *frame);
    });
  }

  void send(const std::shared_ptr<Channel>& line, const RawMessage& frame) {
    if (line && !isSilent) line->Send(frame.ToBytes());
  }

  void send(Session& session, std::string message) {
    const std::uint32_t id = ++session.lastSent;
    // The message is stored before it is sent, so it survives a missing line or a silent server
    // and goes out on the next `resume`. Ids start at 1, which leaves 0 for frames that are never
    // acknowledged or repeated.
    session.unacknowledged[id] = message;
    send(session.line.lock(), {id, RawFlags::CLEAR, std::move(message)});
  }

  // Sends several messages together in one frame.
  void send(Session& session, std::vector<std::string> messages) {
    // A bundle takes a single id, so one acknowledgment covers all its messages. A lone message
    // goes out unwrapped, and an empty list sends nothing.
    if (messages.size() > 1)
      messages = {Envelope("MessageBundleMessage", json::object{{"messages", ListOf(messages)}})};
    for (std::string& message : messages) send(session, std::move(message));
  }

  void take(const std::shared_ptr<Channel>& line, SessionPtr& session, const RawMessage& frame) {
    // A retort replaces the handling of any frame, even of pings and session requests. The session
    // stays as it was, so the frame's id doesn't count as taken.
    if (std::string retort = server.retort ? server.retort(frame) : ""; !retort.empty()) {
      line->Send(std::move(retort));
      return;
    }
    if (frame.Flags & RawFlags::PingPong) return send(line, {0, RawFlags::PingPong, Envelope("Pong", json::object())});
    // Handled before the body is parsed, so an acknowledgment needs no JSON.
    if (frame.Flags & RawFlags::AcknowledgeRequest) {
      if (session) session->unacknowledged.erase(frame.RequestID);
      return;
    }
    const json::value message = json::parse(frame.Body);
    const json::value& value = Member(message, "value");
    if (frame.Flags & RawFlags::ReconnectSession) return resume(line, session, TextIn(value, "session"));

    const std::string name = TextIn(message, "name");
    if (name == "RequestSession") {
      const std::string version = TextIn(Member(Member(value, "connectionInfo"), "clientParameters"), "clientVersion");
      if (server.shunsOldClients && isOutdated(version)) {
        send(line, {0, RawFlags::CLEAR, upgradeDemand});
        return line->Close(0);
      }
      session = sessions.emplace_back(std::make_shared<Session>());
      session->line = line;
      session->clientVersion = version;
      // The request's own id is the baseline: if it is 1, the next message needs an id of at least
      // 2 to count as new.
      session->highestTaken = frame.RequestID;
      return send(line, {0, RawFlags::GrantedSession, grant(*session)});
    }
    if (!session) return refuse(line);
    // Repeated frames are acknowledged too, because the client may have sent them again after
    // losing the first acknowledgment.
    send(line, {frame.RequestID, RawFlags::AcknowledgeRequest, ""});
    // Ids must rise but may skip: after 7, a frame with 7 or 5 counts as repeated, while 10 is
    // taken, after which 8 would count as repeated.
    if (frame.RequestID <= session->highestTaken) {
      ++repeated;
      return;
    }
    session->highestTaken = frame.RequestID;
    if (signIn(*session, name, value)) return;
    // Recorded before the lookup, so that messages without an answer, or from a client that hasn't
    // signed in, appear in `Heard` as well.
    heard.push_back(frame.Body);
    const auto answer = answers.find(name);
    if (answer == answers.end() || !session->account) return;
    send(*session, answer->second(*session->account, value));
  }

  std::string grant(const Session& session) const {
    json::object options{{"ackAllRequests", "true"}, {"ReconnectEnabled", "true"}, {"DropDuplicateReads", "true"}};
    // The default list becomes "platform,sha1".
    if (!server.authTypes.empty()) options["ValidAuthTypes"] = fmt::format("{}", fmt::join(server.authTypes, ","));
    return Envelope(
        "GrantedSession",
        json::object{{"version", "stand-in"}, {"serverTime", Now()}, {"session", session.token}, {"options", options}});
  }

  void resume(const std::shared_ptr<Channel>& line, SessionPtr& session, const std::string& token) {
    const auto found = std::ranges::find(sessions, token, [](const SessionPtr& each) { return each->token; });
    if (found == sessions.end()) return refuse(line);
    session = *found;
    session->line = line;
    send(line, {0, RawFlags::GrantedSession, grant(*session)});
    // Uses the frame overload to keep the original ids. The session overload would assign new ones
    // and add to the map during the iteration.
    for (const auto& [id, message] : session->unacknowledged) send(line, {id, RawFlags::CLEAR, message});
  }

  void refuse(const std::shared_ptr<Channel>& line) {
    send(line, {0, RawFlags::ConnectionError, "There is no such session."});
    line->Close(0);
  }

  // Handles the message if it belongs to a login, and returns whether it does.
  bool signIn(Session& session, std::string_view name, const json::value& value) {
    // With "sha1", the client goes on to ask for the salt and then sends a digest. Any other type
    // leads to a platform token. Both paths end in `welcome`.
    if (name == "StartAuthentication") {
      const bool byDigest = TextIn(value, "authType") == "sha1";
      send(session, Envelope(byDigest ? "RequestedUsername" : "RequestAuthToken", json::object()));
    } else if (name == "RequestSaltForUser") {
      send(session, Envelope("DigestSalt", json::object{{"salt", session.salt}}));
    } else if (name == "AuthenticateDigest") {
      const Account* account = accounts.Find(TextIn(value, "username"));
      // With password "abc" and salt "xyz", the digest is the SHA-1 of "abc:xyz" in hex. An
      // unknown username gives a null account, which fails like a wrong password.
      const bool isRight =
          account && TextIn(value, "digest") == ToHex(HashOf(HashKind::SHA1, account->password + ':' + session.salt));
      welcome(session, isRight ? account : nullptr);
    } else if (name == "AuthenticateWithPlatformToken") {
      welcome(session, accounts.Bearer(Member(value, "accountData")));
    } else {
      return false;
    }
    return true;
  }

  void welcome(Session& session, const Account* account) {
    if (server.isConfused)
      return send(session, Envelope("AuthenticationError", json::object{{"reason", json::object{{"id", "Who?"}}}}));
    if (!account) {
      send(session, Envelope("AuthenticationFailed", json::object{{"reason", json::object{{"id", "Wrong password"}}}}));
      return;
    }
    // Signs the account out wherever it is in use and tells those clients. `account` can't be null
    // here, or every session without a user would match. This has to precede the assignment below,
    // which the loop would otherwise undo.
    for (const SessionPtr& other : sessions)
      if (std::exchange(other->account, other->account == account ? nullptr : other->account) == account)
        send(*other, Envelope("AccountDuplicateLogin", json::object()));
    session.account = account;
    send(session, Envelope("AuthenticationSuccessful",
                           json::object{{"account", json::object{{"username", account->email},
                                                                 {"accountID", account->id},
                                                                 {"attributes", attributesOf(*account)}}},
                                        {"sessionID", NewID()}}));
    // Reached by outdated clients when `shunsOldClients` is off: they are signed in first and then
    // told to upgrade.
    if (isOutdated(session.clientVersion)) send(session, upgradeDemand);
    for (const auto& greeting : greetings) send(session, greeting(*account));
  }

  bool isOutdated(std::string_view version) const {
    // Compares for equality only, so a newer version than the wanted one is outdated too.
    return !server.wantedClient.empty() && server.wantedClient != version;
  }

  // Its public settings are read while frames are handled, so a change takes effect on connections
  // that are already open.
  const GameServer& server;
  Accounts& accounts;
  const std::string upgradeDemand =
      Envelope("UpgradeClient", json::object{{"reason", json::object{{"id", "Too old"}}}});
  const TestIdentity identity;
  // Sessions stay here after their connections break, until `HangUp` is told to forget them.
  std::vector<SessionPtr> sessions;
  std::map<std::string, Answer, std::less<>> answers;
  std::vector<std::function<std::vector<std::string>(const Account&)>> greetings;
  std::vector<std::string> heard;
  int repeated = 0;
  bool isSilent = false;
  // This must be the last member, because its coroutines use all the others.
  TestListener listener;
};

// `state` must exist before the calls below, because `On` and `OnSignIn` store into it. Greetings
// are sent in the order in which they are registered here.
GameServer::GameServer(Accounts& accounts, int port) : state(std::make_unique<State>(*this, accounts, port)) {
  On("LogClientError", [](const Account&, const json::value& error) {
    return std::vector{Envelope("LoggedClientError", json::object{{"logID", TextIn(error, "logID")}})};
  });
  KeepAccounts(*this);
  TellNews(*this);
  KeepRankings(*this, accounts);
  cards = std::make_unique<Cards>(*this);
  restart = std::make_unique<Restart>(*this);
}

// Defined here because destroying `state` needs the complete State type.
GameServer::~GameServer() = default;

void GameServer::JoinLoop() {
  HangUp();
  // `poll` runs only the handlers that are ready and never waits, so it doesn't hold up the main
  // loop.
  stepping = Loop::Main().OnInput.Listen([this] { state->listener.context.poll(); });
}

std::string GameServer::Configuration() const {
  // The lines between the first and the last one of a PEM file are the certificate in base 64.
  const std::string& pem = state->identity.certificate;
  // For "-----BEGIN…\nAB\nCD\n-----END…" this cuts out "\nAB\nCD", and the erasure leaves "ABCD".
  std::string certificate = pem.substr(pem.find('\n'), pem.find("\n-----END") - pem.find('\n'));
  std::erase(certificate, '\n');
  return fmt::format("GameServerURL=tls://{}\nGameServerCertificate={}\n", state->listener.Authority(), certificate);
}

// A second registration under the same name replaces the first.
void GameServer::On(std::string name, Answer answer) { state->answers[std::move(name)] = std::move(answer); }

void GameServer::OnSignIn(std::function<std::vector<std::string>(const Account&)> greeting) {
  state->greetings.push_back(std::move(greeting));
}

bool GameServer::Serves(const Account& account) const {
  return std::ranges::any_of(state->sessions, [&](const SessionPtr& session) {
    // Accounts are compared by address, so a copy of an Account never matches. The line is checked
    // as well because a session keeps its account after the connection breaks.
    return session->account == &account && !session->line.expired();
  });
}

void GameServer::Send(const Account& account, std::string message) {
  for (const SessionPtr& session : state->sessions)
    if (session->account == &account) state->send(*session, message);
}

void GameServer::SendToAll(const std::string& message) {
  for (const SessionPtr& session : state->sessions)
    if (session->account) state->send(*session, message);
}

const std::vector<std::string>& GameServer::Heard() const { return state->heard; }

int GameServer::Repeated() const { return state->repeated; }

void GameServer::HangUp(bool forget) {
  state->isSilent = false;
  for (const SessionPtr& session : state->sessions)
    if (const std::shared_ptr<Channel> line = session->line.lock()) line->Drop();
  // Comes after the loop, which needs the sessions to find the open lines. Resuming with an old
  // token is then refused.
  if (forget) state->sessions.clear();
}

// Frames are still read and handled meanwhile: `Heard` grows, and answers wait as unacknowledged
// until the client resumes after `HangUp`.
void GameServer::FallSilent() { state->isSilent = true; }

}  // namespace standin
