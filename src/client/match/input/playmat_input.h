#pragma once

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/event_handlers.h"
#include "runtime/component.h"

namespace client::match {

// A finger that is held still for so many seconds reads what lies under it. It chooses nothing then as it lifts.
inline constexpr float HoldToRead = 0.5f;

// A component that a pointer can drag, when it is pressed on its object or below it.
class IDraggableObject {
 public:
  virtual ~IDraggableObject() = default;

  // Whether a click on it counts as a tap on its entity.
  virtual bool AllowSelectOnClick(const PointerData& /*pointer*/) const { return true; }
  // A click on it has not counted.
  virtual void HandleIgnoredClick() {}
  // Answers whether it lets itself be dragged.
  virtual bool StartDrag(const PointerData& pointer) = 0;
  virtual void UpdateDrag(const PointerData& pointer) = 0;
  virtual void StopDrag(const PointerData& pointer) = 0;
};

// Above a thing on the board or in the HUD: says what clicks and drags on it do.
class ClickAndDragInputHandler final : public Component {
 public:
  // Neither it nor anything behind it is clicked or dragged.
  bool IsBlocker = false;
  // With the entity of the nearest view, when a click on that chose nothing.
  SceneEvent<EntityID> OnClick;

  RECORD(ClickAndDragInputHandler);
};

// Turns clicks on the views below it into taps on their entities, and hands drags to what can be dragged. It stands at
// the top of the board, of the HUD and of each prompt that shows entities; on a control, it also takes "Submit".
//
// A click that the view under the pointer has no use for goes to the views that it stands in: so a click on a piece
// chooses its clearing.
class PlaymatPhysicsInput final : public Component,
                                  public ClickHandler,
                                  public DragBeginHandler,
                                  public DragHandler,
                                  public DragEndHandler,
                                  public SubmitHandler {
 public:
  void Clicked(PointerData& pointer) override;
  void DragBegan(PointerData& pointer) override;
  void Dragged(PointerData& pointer) override;
  void DragEnded(PointerData& pointer) override;
  void Submitted(EventData& data) override;

  RECORD(PlaymatPhysicsInput);

 private:
  Ref<IDraggableObject> currentDrag;
};

// Taps the entity of the nearest view at or above the object that the open question takes. Answers whether one did.
bool TapViewsAbove(SceneObject* object);

}  // namespace client::match
