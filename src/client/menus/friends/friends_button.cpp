/*
 * Enables the friends button once the automatic sign-in has ended, and shows how many received
 * invitations wait. The count is taken at the start and again after each update of the
 * invitations.
 */
#include "client/menus/friends/friends_button.h"

#include "client/menus/friends/friends_list.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

void FriendsListButton::onStart() { login = AccountProvider::Find().Automatic; }

std::string FriendsListButton::DisabledTooltip() const { return L::LT("why.signingin"); }

// A null login means that there is no sign-in to wait for, so the button is valid at once.
void FriendsListButton::onUpdate() { Valid = !login || login->Completed(); }

void FriendInvitationResponder::onStart() {
  auto* platform = Finder::TryFind<PlatformProvider>();
  if (!platform) return;
  const auto show = [this, platform] {
    // Counts nothing while there is no account token.
    const std::size_t waiting = AccountProvider::Token() ? platform->Invitations.ReceivedInvitations().size() : 0;
    pip->SetActive(waiting > 0);
    count->SetText(std::to_string(waiting));
  };
  // Called once by hand, because the subscription reports only later updates.
  show();
  listening = platform->Invitations.OnUpdated.Listen(show);
}

void FriendInvitationResponder::Event_ShowFriends() {
  // Ignores a click while the list from an earlier click is still running.
  if (showing.Ended()) showing = ExecuteInScene(RunFriendsListFlow());
}

DESCRIBE_RECORD(FriendsListButton, void)
DESCRIBE_RECORD(FriendInvitationResponder, void, MEMBER(pip, "pip"), MEMBER(count, "count"),
                OPERATION(Event_ShowFriends, "Event_ShowFriends"))

}  // namespace client::menus
