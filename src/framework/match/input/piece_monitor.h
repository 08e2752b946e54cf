#pragma once

#include <string>
#include <vector>

#include "client/ui/views/container_view.h"
#include "client/ui/views/update_manager.h"
#include "framework/match/match.h"

namespace framework::match {

// The service that knows which piece is being dragged, from where and to where. Observers are updated when it changes
// (UpdateManager::UpdateMeWhenThisIsDirty). Whoever drags gives his name: until Clear() nobody else's calls count.
class BoardgamePieceMonitor final : public Component {
 public:
  // Throws where the scenes have none.
  static BoardgamePieceMonitor& Get();

  // None from Clear() on. The second is the same piece once it is dropped.
  UnitView* ActivePiece() const { return activePiece.Get(); }
  UnitView* CommittedPiece() const { return committedPiece.Get(); }
  ContainerView* OriginContainer() const { return activePieceOrigin.Get(); }
  // What the piece would be dropped on, of those that it may be dropped on.
  EntityID DropTarget() const { return dropTarget; }
  const std::vector<EntityID>& ValidTargets() const { return validTargets; }
  void SetValidTargets(std::vector<EntityID> targets);

  // Takes the lock where it is free, and answers whether `inputId` has it.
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

// On a canvas over the board: stands on what the piece would be dropped on.
class DropTargetMark final : public DirtyBehaviour {
 public:
  // What is seen of it, which is active only then.
  Ref<SceneObject> look;

  void DirtyUpdate() override;

  RECORD(DropTargetMark);

 private:
  void onStart() override;
};

}  // namespace framework::match
