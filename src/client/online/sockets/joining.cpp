/*
 * Builds what a client needs to join a hosted game: the socket address, the first message to send,
 * and a session read from a link. JoinMessage() chooses the message class, and joinAs() fills in
 * the fields that both classes share. ReadDeepLink() returns a payload only after checking its
 * game and token.
 */
#include "client/online/sockets/joining.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <memory>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/web/client_version.h"
#include "foundation/json/json.h"
#include "foundation/messages/live_match.h"
#include "platform/device/device.h"
#include "platform/storage/cipher.h"

namespace client::online {
namespace {

template <class Message>
std::shared_ptr<Message> joinAs(const KVLPlayerSession& seat, std::string origin,
                                OrderedMap<std::string, std::string> metadata) {
  auto message = std::make_shared<Message>();
  message->gameSessionID = seat.gameSession.gameSessionID;
  message->playerSessionID = seat.playerSessionId;
  message->token = AccountProvider::TokenString().Reveal();
  // These three keys are set after the caller's metadata has arrived, so they replace entries of
  // the same name.
  metadata["clientVersion"] = ClientVersion::Main().Version;
  metadata["clientPlatform"] = EnumUtil::ToString(Device::Main().facts.platform);
  metadata["connectionDebug"] = std::move(origin);
  message->metadata = std::move(metadata);
  message->ackClientMessages = true;
  return message;
}

}  // namespace

std::string_view PropertyOf(const KVLGameSession& session, std::string_view key) {
  const auto found = std::ranges::find(session.gameProperties, key, &KVLGameProperty::key);
  return found == session.gameProperties.end() ? std::string_view() : found->value;
}

std::string SocketAddress(const KVLGameSession& session) {
  const bool secure = IsSecure(session);
  // TLS certificates usually name a host, so the DNS name is preferred for wss. A session without
  // a "Secure" property counts as secure.
  const std::string& host = secure && !session.dnsName.empty() ? session.dnsName : session.ipAddress;
  return fmt::format("{}://{}:{}/Kavon", secure ? "wss" : "ws", host, session.port);
}

ObjectPtr JoinMessage(const KVLPlayerSession& seat, Joining joining, std::string origin,
                      OrderedMap<std::string, std::string> more) {
  if (joining == Joining::First) return joinAs<JoinGameSession>(seat, std::move(origin), std::move(more));
  const auto message = joinAs<ReJoinGameSession>(seat, std::move(origin), std::move(more));
  message->fastReconnect = joining == Joining::Fast;
  return message;
}

std::optional<URLPayload> ReadDeepLink(std::string_view address) {
  address = address.substr(0, address.find('#'));
  // Without a "?", the inner find returns npos, and so does the outer one. For "app?data=QUJD#x",
  // the fragment is already gone and "QUJD" is decoded. Later "=" signs stay, because they may be
  // Base64 padding.
  const std::size_t equals = address.find('=', address.find('?'));
  if (equals == std::string_view::npos) return std::nullopt;
  try {
    auto payload = JSON::Parse<URLPayload>(FromBase64(address.substr(equals + 1)));
    if (payload.gameSession && payload.gameSession->Game() && IsValid(payload.platformToken)) return payload;
  } catch (const std::exception&) {
    // The exception isn't logged, because it may quote the token.
  }
  return std::nullopt;
}

}  // namespace client::online
