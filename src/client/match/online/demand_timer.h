#pragma once

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

// Part of the object of VarneOnlineMatch. Each player's remaining time is usually shown at their seat. While a dialog
// covers the seats, this component shows the local player's time in front of the dialog.
class OnDemandAnimateTimer final : public Component {
 public:
  // The view of the local player, with the timer in it.
  Ref<SceneObject> timerContainer;

  RECORD(OnDemandAnimateTimer);

 private:
  void onUpdate() override;
};

}  // namespace client::match
