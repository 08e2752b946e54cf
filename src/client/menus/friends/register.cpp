/*
 * Registers the component classes of the friend menus, from the friends list and its rows to the
 * leaderboards, in a single call.
 */
#include "client/menus/friends/block_and_report.h"
#include "client/menus/friends/friend_flows.h"
#include "client/menus/friends/friend_game.h"
#include "client/menus/friends/friends_button.h"
#include "client/menus/friends/friends_list.h"
#include "client/menus/friends/leaderboards.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterFriends() {
  // A new component class of these menus has to be added to this list as well.
  components::Register<FriendsListButton, FriendInvitationResponder, FriendsListPromptBehaviour, FriendCategory,
                       FriendRow, ChosenFriendValidator, AddFriendPromptBehaviour, ChatSocialPromptBehaviour,
                       ReportPlayerPromptBehaviour, LeaderboardPromptBehaviour, LeaderboardRankRenderer,
                       CreateFriendGame>();
}

}  // namespace client::menus
