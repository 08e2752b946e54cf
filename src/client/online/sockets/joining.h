#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/online/online.h"
#include "foundation/messages/game_session.h"

// Functions for joining a hosted game.

namespace client::online {

// Returns the value of the session's first property with this key; empty if there is none.
std::string_view PropertyOf(const KVLGameSession& session, std::string_view key);

// Returns whether all players are at the table at the same time. Other games are played turn by turn.
inline bool IsLive(const KVLGameSession& session) { return PropertyOf(session, "LiveGame") == "true"; }
// Returns whether the connection to the host is encrypted. Without encryption, the user's token can be read on the way.
inline bool IsSecure(const KVLGameSession& session) { return PropertyOf(session, "Secure") != "false"; }

// Returns the address of the game's websocket.
std::string SocketAddress(const KVLGameSession& session);

enum class Joining {
  First,
  // Joins with a client that knows nothing of the match, and so gets its whole state.
  Afresh,
  // Joins again after the connection broke. The messages continue where they stopped.
  Fast,
};

// Returns the first message to send on a connection, with the current token. `origin` names the sender for the
// service's log, and `more` has further information about the player.
ObjectPtr JoinMessage(const KVLPlayerSession& seat, Joining joining, std::string origin,
                      OrderedMap<std::string, std::string> more = {});

// Decodes a link that has opened this program. The link contains a game to join, and a token to sign in with. Returns
// nullopt if either of them is missing or invalid.
std::optional<URLPayload> ReadDeepLink(std::string_view address);

}  // namespace client::online
