#pragma once

#include <string>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "runtime/component.h"

namespace client::menus {

// Marks what has more to offer than when the person last looked there.
class NewContentAlertBehaviour final : public Component {
 public:
  // The key of a whole number among the preferences, which remembers the version that was seen.
  std::string contentVersionPrefName;
  int contentVersion = 0;
  // Its trigger "Enable" brings the mark up.
  Ref<Animator> animator;

  void Event_OnContentInteracted();

  RECORD(NewContentAlertBehaviour);

 private:
  void onStart() override;
};

// Those preferences.
void RegisterContentVersions();

}  // namespace client::menus
