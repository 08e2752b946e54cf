#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Lets buttons sign the user in and open their account.
class AccountButtons final : public Component {
 public:
  // Opens the game's form for signing in. Users who are signed in get to their account instead.
  void OpenAccount();
  // Signs in with the account that the account service keeps for this device.
  void PlayAsGuest();
  // Takes the session with the game server back from another device.
  void ComeBack();

  // Shown only while nobody is signed in.
  Ref<SceneObject> guestButton;
  // Shown only while another device has the session with the game server.
  Ref<SceneObject> comeBackButton;

  RECORD(AccountButtons);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
  void open(Steps<Wait> flow);

  RoutineHandle opened;
};

}  // namespace framework::menus
