#pragma once

#include "client/core/data/subscriber.h"
#include "client/match/data/presentation_data.h"

namespace client::match {

// Beside a player's figure in the results: who has lost by far stands there pale, with a white flag.
class WinnerStatusAnimator final : public Subscriber<MatchResultsScoreData> {
 public:
  Ref<SceneObject> dead;

  RECORD(WinnerStatusAnimator);

 private:
  void modelChanged() override;
};

}  // namespace client::match
