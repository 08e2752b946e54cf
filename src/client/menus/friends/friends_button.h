#pragma once

#include <string>

#include "client/menus/menus.h"
#include "client/ui/validation/validators.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "platform/ui/label.h"
#include "runtime/component.h"

namespace client::menus {

// Beside the button that opens the friends: it can't be used while a remembered account is still signing in.
class FriendsListButton final : public Component, public ISelectableValidatorWithTooltip {
 public:
  std::string DisabledTooltip() const override;

  RECORD(FriendsListButton);

 private:
  void onStart() override;
  void onUpdate() override;

  CommandPtr login;
};

// Shows a pip while invitations from others wait for an answer, and how many. They are answered in the list of friends.
class FriendInvitationResponder final : public Component {
 public:
  Ref<SceneObject> pip;
  Ref<Label> count;

  void Event_ShowFriends();

  RECORD(FriendInvitationResponder);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }

  RoutineHandle showing;
  Subscription listening;
};

}  // namespace client::menus
