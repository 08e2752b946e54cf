#pragma once

#include <string>

#include "client/menus/menus.h"
#include "client/ui/validation/validators.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "platform/ui/label.h"
#include "runtime/component.h"

namespace client::menus {

// Disables the button on the same object until the automatic sign-in has ended that was running when the menu opened.
// The button opens the list of friends.
class FriendsListButton final : public Component, public ISelectableValidatorWithTooltip {
 public:
  std::string DisabledTooltip() const override;

  RECORD(FriendsListButton);

 private:
  void onStart() override;
  void onUpdate() override;

  CommandPtr login;
};

// Shows a pip with the number of invitations from others that wait for an answer, if there are any. The user answers
// them in the list of friends.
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
