/*
 * Passes the board's component types to components::Register(), so that a caller needs just
 * RegisterBoard(), whose header names none of these types.
 */
#include "client/match/board/board_pointer.h"
#include "client/match/board/board_view.h"
#include "client/match/board/clearing_renderers.h"
#include "client/match/board/fog_over_land.h"
#include "client/match/board/forest.h"
#include "client/match/board/highlight_renderer.h"
#include "client/match/board/outcast_renderer.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterBoard() {
  // The types are template arguments, so each of them must be declared by one of the headers
  // included above.
  components::Register<BoardView, PhaseTint, RiverFishRenderer, QuibClickAndDrag>();
  components::Register<RuleBannerRenderer, BuildingSlotsRenderer, ClearingPriorityBannerRenderer, PresentsRenderer,
                       ClearingCostHintRenderer, WandererPicture>();
  components::Register<OutcastRenderer, HighlightRenderer>();
  components::Register<ForestShaderCutoutPositionSetter, ForestShaderCutoutPositionReset, ForestCanopy, FogOverLand>();
}

}  // namespace client::match
