#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// The ways in and out of an account, for buttons.
class AccountButtons final : public Component {
 public:
  // Signs in by the game's own form. Whoever is signed in gets to their account.
  void OpenAccount();
  // With the account that the account service keeps for this device.
  void PlayAsGuest();
  // Takes the session with the game server back from another device.
  void ComeBack();

  // Shows only while nobody is signed in.
  Ref<SceneObject> guestButton;
  // Shows only while another device has that session.
  Ref<SceneObject> comeBackButton;

  RECORD(AccountButtons);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
  void open(Steps<Wait> flow);

  RoutineHandle opened;
};

}  // namespace framework::menus
