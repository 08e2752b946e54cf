#pragma once

#include "client/core/data/versioned_view.h"
#include "client/match/selection/responder.h"

namespace client::match {

// Points at the phase button if the player hasn't answered a question for some time, and has no choice except this
// button and perhaps undo.
class HintOnIdleTurn final : public VersionedView<KavonSelectionResponder> {
 public:
  float inactiveDelay = 30;
  Ref<SceneObject> hint;

  RECORD(HintOnIdleTurn);

 private:
  void start() override { SetModel(&KavonSelectionResponder::Get()); }
  void dirtyUpdate() override;
  void update() override;
  Steps<Wait> showLater();

  RoutineHandle counter;
  bool isIdle = false;
};

}  // namespace client::match
