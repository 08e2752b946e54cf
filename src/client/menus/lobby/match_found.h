#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/prompts/modal_scope.h"
#include "client/shell/settings/constants.h"
#include "client/ui/prompts/prompt.h"
#include "client/ui/text/localized_string.h"
#include "foundation/ids/typed_id.h"
#include "foundation/messages/game_flow.h"
#include "foundation/util/ordered_map.h"

namespace client::online {
class Notification;
}

// Offers the user a match of theirs that has begun without them. They can enter it or decline.

namespace client::menus {

// Texts about a match can name at most this many opponents.
inline constexpr std::size_t MostOpponents = KavonConstants::MaxMatchPlayers - 1;
std::vector<std::string> OpponentsAmong(const std::vector<AccountIDUsernameMetadata>& seats);
// Like OpponentsAmong(), but only returns those whose seats the computer has taken over.
std::vector<std::string> PlayedForAmong(const std::vector<AccountIDUsernameMetadata>& seats);
// Returns a text about a match. The number of players, including the user, is appended to `key`: for two opponents, the
// key "multiplayer.yourTurn." becomes "multiplayer.yourTurn.3". For each name in `playedFor`, the text also says that
// the computer plays for that person.
LocalizedString SentenceWith(const std::string& key, const std::vector<std::string>& opponents,
                             const std::vector<std::string>& playedFor = {});

// Shows `question`, and acknowledges the notification when the user has answered. If they sign out or are led into a
// match, the question closes and the notification stays pending. The question closes for good if they have answered on
// another device or have resigned. If the notification only says that a match was found, the question also closes for
// good when another notification calls them to their turn in this match.
Steps<Wait> Present(std::shared_ptr<Notification> notification, PromptPtr question, KavonModalScope scope);

// Returns whether the user has turned down another notification about the same turn of the same match.
bool WasTurnedDown(const Notification& notification);

// Offers to enter a game with these options. `message` and `title` are for games that are played turn by turn. A live
// game has texts of its own, and a user who turns it down resigns. A game of any other kind isn't offered, and its
// notification is acknowledged.
Steps<Wait> OfferToPlay(std::shared_ptr<Notification> notification, GameID game,
                        OrderedMap<std::string, std::string> options, LocalizedString message, LocalizedString title);

// Enters a game that a queue has just found. Does nothing if the user is busy, for example in a waiting room, because
// the service also sends a notification about the game.
void EnterFoundMatch(GameID game);

// Offers the match of a notification that carries a PBMMatchFound, unless the user already knows of it.
Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification);

}  // namespace client::menus
