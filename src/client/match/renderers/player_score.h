#pragma once

#include <string>

#include "client/match/data/player_data.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/views/observer.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// Shows the player's points. For a player in a coalition, shows the partner's badge instead, and for a player who has
// activated a dominance card, the card's suit.
class PlayerVictoryPointRenderer final : public VersionedDataComponentObserver<PlayerVictoryPointData>,
                                         public IKavonTooltipSource {
 public:
  Ref<Label> pointsText;
  Ref<Image> icon;

  std::string GetLocalizedTooltip() override;

  RECORD(PlayerVictoryPointRenderer);

 private:
  void versionChanged() override;
  std::string howToWin() const;
};

}  // namespace client::match
