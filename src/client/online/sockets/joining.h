#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/online/online.h"
#include "foundation/messages/game_session.h"

// Where a hosted game is, and what takes a seat in it.

namespace client::online {

// The value of the session's first property of that key; empty without one.
std::string_view PropertyOf(const KVLGameSession& session, std::string_view key);

// Whether all its players are there at once. The others are played turn by turn.
inline bool IsLive(const KVLGameSession& session) { return PropertyOf(session, "LiveGame") == "true"; }
// Whether it is spoken to with encryption. One that isn't gets the token in the clear.
inline bool IsSecure(const KVLGameSession& session) { return PropertyOf(session, "Secure") != "false"; }

// That of its websocket.
std::string SocketAddress(const KVLGameSession& session);

enum class Joining {
  First,
  // By a client that knows nothing of the match: it gets the whole state.
  Afresh,
  // After a break in the connection: the messages go on where they broke off.
  Fast,
};

// The first message on a connection, with the current token. `origin` tells the service's log who has sent it, and
// `more` tells of the player.
ObjectPtr JoinMessage(const KVLPlayerSession& seat, Joining joining, std::string origin,
                      OrderedMap<std::string, std::string> more = {});

// What an address that leads into this program carries. None unless it names a game and has a valid token.
std::optional<URLPayload> ReadDeepLink(std::string_view address);

}  // namespace client::online
