#pragma once

#include <string>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "runtime/component.h"

namespace client::menus {

// Marks a button whose content is newer than what the player has seen.
class NewContentAlertBehaviour final : public Component {
 public:
  // The key of the integer preference that stores which version of the content the player has seen.
  std::string contentVersionPrefName;
  int contentVersion = 0;
  // Its trigger "Enable" shows the mark.
  Ref<Animator> animator;

  void Event_OnContentInteracted();

  RECORD(NewContentAlertBehaviour);

 private:
  void onStart() override;
};

// Registers the preferences in which NewContentAlertBehaviour stores which version of the content the player has seen.
void RegisterContentVersions();

}  // namespace client::menus
