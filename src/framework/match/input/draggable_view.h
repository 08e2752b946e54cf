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

// Moving by hand: when the rules ask where a move begins, the player can drag a warrior or pawn to its destination.

namespace framework::match {

// Makes the unit view on its object draggable. Picking the unit up chooses where the move begins, and dropping it
// chooses the destination. Dropped anywhere else, it goes back.
class DraggableView final : public Component, public IDraggableObject, public ILockInputProcessing {
 public:
  // The name with which this class locks the BoardgamePieceMonitor.
  static constexpr const char* LockId = "QuibClickAndDrag";

  bool StartDrag(const PointerData& pointer) override;
  void UpdateDrag(const PointerData& pointer) override;
  void StopDrag(const PointerData& pointer) override;

  // Blocks all input after the piece was dropped, until the rules ask for its destination. The place where it was
  // dropped is then the answer.
  bool InputLocked() const override { return dropped && !answered; }

 private:
  void onDisable() override;
  Steps<Wait> followToItsPlace();
  void end();

  std::optional<DraggedUnit> held;
  // The pile that the piece comes from.
  Ref<ContainerView> home;
  vec2 droppedAt{0};
  bool dropped = false, answered = false;
  // Dropping the piece anywhere but on a valid target usually cancels the move. If the move can't be canceled, as in a
  // lesson, this is the question for the destination, which stays open. The player can answer it by dragging the piece
  // again.
  std::shared_ptr<RootSelection> chosenFor;
  RoutineHandle following;
};

// The service that makes the player's pieces draggable when the rules ask where a move begins.
class DraggablePieces final : public Component {
 public:
  // Chooses the path on which a piece flies back if it wasn't dropped on a valid target.
  Ref<PathProvider> waysBack;

  RECORD(DraggablePieces);

 private:
  void onUpdate() override;

  std::uint64_t seenVersion = 0;
};

// Returns the entity from this list whose view is topmost under a point of the window, or an empty id. Pieces that
// stand on an entity count as part of it.
EntityID GetDroppedOver(const std::vector<EntityID>& entities, vec2 screenPoint);

}  // namespace framework::match
