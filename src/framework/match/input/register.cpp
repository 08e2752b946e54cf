/*
 * Registers this folder's components by class, except DraggableView, which DraggablePieces adds to
 * views from code.
 */
#include "framework/match/input/board_magnifier.h"
#include "framework/match/input/draggable_view.h"
#include "framework/match/input/piece_monitor.h"
#include "platform/scene/components.h"

namespace framework::match {

void RegisterBoardInput() {
  components::Register<BoardgamePieceMonitor, DropTargetMark, DraggablePieces, ZarqInstantiator>();
}

}  // namespace framework::match
