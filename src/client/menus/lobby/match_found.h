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

// A game of the user's that has begun without them, and how they give one up from outside.

namespace client::menus {

// There is a sentence for each number of names up to this.
inline constexpr std::size_t MostOpponents = KavonConstants::MaxMatchPlayers - 1;
std::vector<std::string> OpponentsAmong(const std::vector<AccountIDUsernameMetadata>& seats);
// Those of them who have left their seats to the computer.
std::vector<std::string> PlayedForAmong(const std::vector<AccountIDUsernameMetadata>& seats);
// The key ends in the number of players, the user among them. Of each whom the computer plays for, that is said, too.
LocalizedString SentenceWith(const std::string& key, const std::vector<std::string>& opponents,
                             const std::vector<std::string>& playedFor = {});

// Brings a notification up, and acknowledges it once the user has answered. It is put away without an answer, and stays
// pending, when they are led into a match; and for good when they have answered on another device, or when a notice has
// come that it is their turn in a game that was only found so far.
Steps<Wait> Present(std::shared_ptr<Notification> notification, PromptPtr question, KavonModalScope scope);

// Whether the user has turned down another that says the same.
bool WasTurnedDown(const Notification& notification);

// Offers to enter a game with these options. The texts are those for a game by turns. A live one has its own, and who
// turns it down resigns from it. A game of any other kind isn't offered, and its notification is acknowledged.
Steps<Wait> OfferToPlay(std::shared_ptr<Notification> notification, GameID game,
                        OrderedMap<std::string, std::string> options, LocalizedString message, LocalizedString title);

// For one that a queue has found this moment. Who waits for others in a room isn't torn from it: a notice comes, too.
void EnterFoundMatch(GameID game);

// For a notification that carries a PBMMatchFound. A match that the user knows of isn't offered again.
Steps<Wait> RunMatchFoundFlow(std::shared_ptr<Notification> notification);

}  // namespace client::menus
