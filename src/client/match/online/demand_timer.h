#pragma once

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::match {

// Beside the online host: while a dialog covers the seats, it shows the player's own timer in front of that.
class OnDemandAnimateTimer final : public Component {
 public:
  // The view of the player, with the timer in it.
  Ref<SceneObject> timerContainer;

  RECORD(OnDemandAnimateTimer);

 private:
  void onUpdate() override;
};

}  // namespace client::match
