#pragma once

#include <string>
#include <vector>

#include "client/ui/views/container_view.h"
#include "client/ui/views/update_manager.h"
#include "framework/match/match.h"

namespace framework::match {

// The service that knows which piece is being dragged, from where and to where. Observers are updated when it changes
// (UpdateManager::UpdateMeWhenThisIsDirty). Whoever drags a piece passes a name as `lockId`: until Clear(), calls with
// other names do nothing.
class BoardgamePieceMonitor final : public Component {
 public:
  // Throws if no scene has this service.
  static BoardgamePieceMonitor& Get();

  // ActivePiece() returns the piece that was picked up, and CommittedPiece() returns it once it was dropped. Both
  // return nullptr after Clear().
  UnitView* ActivePiece() const { return activePiece.Get(); }
  UnitView* CommittedPiece() const { return committedPiece.Get(); }
  ContainerView* OriginContainer() const { return activePieceOrigin.Get(); }
  // Returns the valid target on which the piece would be dropped now, or an empty id.
  EntityID DropTarget() const { return dropTarget; }
  const std::vector<EntityID>& ValidTargets() const { return validTargets; }
  void SetValidTargets(std::vector<EntityID> targets);

  // Reserves the monitor for `inputId` if it is free. Returns whether `inputId` has it now.
  bool Lock(const std::string& inputId);
  void PickUpPiece(UnitView& piece, const std::string& lockId);
  void SetDropTarget(EntityID target, const std::string& lockId);
  void DropPiece(const std::string& lockId);
  void Clear();

  RECORD(BoardgamePieceMonitor);

 private:
  void markDirty() { UpdateManager::Get().Add(*this); }

  std::string inputLockId;
  Ref<UnitView> activePiece, committedPiece;
  Ref<ContainerView> activePieceOrigin;
  EntityID dropTarget;
  std::vector<EntityID> validTargets;
};

// Marks what the dragged piece would be dropped on. Must be on a canvas over the board.
class DropTargetMark final : public DirtyBehaviour {
 public:
  // The visible part of the mark. Only active while there is something to mark.
  Ref<SceneObject> look;

  void DirtyUpdate() override;

  RECORD(DropTargetMark);

 private:
  void onStart() override;
};

}  // namespace framework::match
