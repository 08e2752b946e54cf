#pragma once

#include <string>

#include "client/core/data/subscriber.h"
#include "client/match/data/player_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/views/observer.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

// A score is a number, until a coalition or a dominance card takes its place: then it is the partner's badge or the
// suit.

namespace client::match {

class PlayerVictoryPointRenderer final : public VersionedDataComponentObserver<PlayerVictoryPointData>,
                                         public IKavonTooltipSource {
 public:
  Ref<Label> pointsText;
  Ref<Image> icon;

  std::string GetLocalizedTooltip() override;

  RECORD(PlayerVictoryPointRenderer);

 private:
  void versionChanged() override;
  int scoreToWin() const;
};

// In a row of the results.
class MatchResultsScoreRenderer final : public Subscriber<MatchResultsScoreData> {
 public:
  Ref<Label> score;
  Ref<Image> icon;
  Ref<SceneObject> winnerHighlight;

  RECORD(MatchResultsScoreRenderer);

 private:
  void modelChanged() override;
};

}  // namespace client::match
