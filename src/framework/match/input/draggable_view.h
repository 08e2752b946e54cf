#pragma once

#include <memory>
#include <optional>

#include "client/match/input/dragged_unit.h"
#include "client/match/input/playmat_input.h"
#include "client/match/nodes/selection_node.h"
#include "client/ui/moves/path_provider.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/views/container_view.h"
#include "framework/match/match.h"

// Moving by hand: while the rules ask from where to move, the player's figures can be dragged to where they shall go.

namespace framework::match {

// On a unit's view. The drag answers from where, the drop answers where to; dropped anywhere else, the piece goes back.
class DraggableView final : public Component, public IDraggableObject, public ILockInputProcessing {
 public:
  // Its name at the BoardgamePieceMonitor.
  static constexpr const char* LockId = "QuibClickAndDrag";

  bool StartDrag(const PointerData& pointer) override;
  void UpdateDrag(const PointerData& pointer) override;
  void StopDrag(const PointerData& pointer) override;

  // Once it is dropped, nobody else answers for as long as the rules haven't asked where to.
  bool InputLocked() const override { return dropped && !answered; }

 private:
  void onDisable() override;
  Steps<Wait> followToItsPlace();
  void end();

  std::optional<DraggedUnit> held;
  // Where it was, and those are that stay.
  Ref<ContainerView> home;
  vec2 droppedAt{0};
  bool dropped = false, answered = false;
  // The question that it has answered for good, which waits for another drop: a lesson's can't be left.
  std::shared_ptr<RootSelection> chosenFor;
  RoutineHandle following;
};

// The service that makes figures draggable when the question comes.
class DraggablePieces final : public Component {
 public:
  // The paths of what was dropped nowhere.
  Ref<PathProvider> waysBack;

  RECORD(DraggablePieces);

 private:
  void onUpdate() override;

  std::uint64_t seenVersion = 0;
};

// Of these entities the one whose view lies topmost under a point of the window, or none. What stands on a thing counts
// as that thing, too.
EntityID GetDroppedOver(const std::vector<EntityID>& entities, vec2 screenPoint);

}  // namespace framework::match
