#include "client/match/board/register.h"

#include "client/match/board/board_pointer.h"
#include "client/match/board/board_view.h"
#include "client/match/board/clearing_renderers.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterBoard() {
  components::Register<BoardView, PhaseTint, RiverFishRenderer, QuibClickAndDrag>();
  components::Register<RuleBannerRenderer, BuildingSlotsRenderer, ClearingPriorityBannerRenderer, PresentsRenderer,
                       ClearingCostHintRenderer, WandererPicture>();
}

}  // namespace client::match
