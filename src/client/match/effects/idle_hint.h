#pragma once

#include "client/core/data/versioned_view.h"
#include "client/match/selection/responder.h"

namespace client::match {

// Points at the phase button when the player has long sat before a question that offers nothing else, or only undo.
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
