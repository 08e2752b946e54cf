#pragma once

#include "client/core/data/subscriber.h"
#include "client/match/data/presentation_data.h"

namespace client::match {

// Belongs on a player's figure in the results. If the player has lost with few points, makes the figure pale and shows
// a white flag.
class WinnerStatusAnimator final : public Subscriber<MatchResultsScoreData> {
 public:
  Ref<SceneObject> dead;

  RECORD(WinnerStatusAnimator);

 private:
  void modelChanged() override;
};

}  // namespace client::match
