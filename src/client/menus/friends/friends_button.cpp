#include "client/menus/friends/friends_button.h"

#include "client/menus/account/login.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/saves/account_utils.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

void FriendsListButton::onStart() { login = LoginIfNeeded::RunningAutomatic(); }

void FriendsListButton::onUpdate() { Valid = !login || login->Completed(); }

void FriendInvitationResponder::onStart() {
  auto* platform = Finder::TryFind<PlatformProvider>();
  if (!platform) return;
  const auto show = [this, platform] {
    if (pip) pip->SetActive(AccountUtils::IsLoggedIn() && !platform->Invitations.ReceivedInvitations().empty());
  };
  show();
  listening = platform->Invitations.OnUpdated.Listen(show);
}

DESCRIBE_RECORD(FriendsListButton, void)
DESCRIBE_RECORD(FriendInvitationResponder, void, MEMBER(pip, "pip"))

}  // namespace client::menus
