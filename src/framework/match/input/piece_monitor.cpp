/*
 * Holds the state of the one drag that can be in progress, and moves a mark onto its current drop
 * target. A drag goes through Lock, PickUpPiece, SetDropTarget and DropPiece under the same name,
 * and Clear ends it. Changes put the monitor in the UpdateManager's queue, which leads to
 * DropTargetMark::DirtyUpdate.
 */
#include "framework/match/input/piece_monitor.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/magnifier/beside.h"
#include "client/ui/layout/canvas_space.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace framework::match {

BoardgamePieceMonitor& BoardgamePieceMonitor::Get() { return Finder::FindOrThrow<BoardgamePieceMonitor>(); }

// The drag calls this in each frame while the destination is asked for, so an equal list must not
// mark anything dirty. The order counts as a difference too.
void BoardgamePieceMonitor::SetValidTargets(std::vector<EntityID> targets) {
  if (targets == validTargets) return;
  validTargets = std::move(targets);
  markDirty();
}

// An empty id means that the monitor is free, so names must not be empty. Locking again with the
// same name succeeds, which lets the methods below use Lock() as their check.
bool BoardgamePieceMonitor::Lock(const std::string& inputId) {
  if (inputLockId.empty()) inputLockId = inputId;
  return inputLockId == inputId;
}

void BoardgamePieceMonitor::PickUpPiece(UnitView& piece, const std::string& lockId) {
  if (!Lock(lockId)) return;
  activePiece = &piece;
  committedPiece = nullptr;
  activePieceOrigin = piece.Holder();
  markDirty();
}

void BoardgamePieceMonitor::SetDropTarget(EntityID target, const std::string& lockId) {
  if (!Lock(lockId) || std::exchange(dropTarget, target) == target) return;
  markDirty();
}

void BoardgamePieceMonitor::DropPiece(const std::string& lockId) {
  if (!Lock(lockId)) return;
  // activePiece stays set until Clear(), so DropTargetMark looks at both pieces to tell a drag
  // from a drop.
  committedPiece = activePiece;
  markDirty();
}

void BoardgamePieceMonitor::Clear() {
  activePiece = committedPiece = nullptr;
  activePieceOrigin = nullptr;
  dropTarget = {};
  validTargets.clear();
  inputLockId.clear();
  markDirty();
}

void DropTargetMark::onStart() { UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, BoardgamePieceMonitor::Get()); }

void DropTargetMark::DirtyUpdate() {
  const auto& monitor = BoardgamePieceMonitor::Get();
  const bool isDragged = monitor.ActivePiece() && !monitor.CommittedPiece();
  const EntityView* target = isDragged ? ViewManager::Get().Find(monitor.DropTarget()) : nullptr;
  look->SetActive(target);
  if (!target) return;
  const vec2 middle = ScreenAreaOf(target->Object()).Center();
  RectOf(*this).SetAnchoredPosition(UGUIUtil::ScreenPointToCanvasPoint(middle, OrThrow(CanvasOf(Object()))));
}

DESCRIBE_RECORD(BoardgamePieceMonitor, void)
DESCRIBE_RECORD(DropTargetMark, void, MEMBER(look, "look"))

}  // namespace framework::match
