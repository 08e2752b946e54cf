#pragma once

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/event_handlers.h"
#include "runtime/component.h"

namespace client::match {

// A finger that is held still for this many seconds enlarges or explains what is under it, and then chooses nothing as
// it lifts.
inline constexpr float HoldToRead = 0.5f;

// A component that the player can drag. The drag may begin on the component's object or on any object inside it.
class IDraggableObject {
 public:
  virtual ~IDraggableObject() = default;

  // Returns whether a click on the object counts as a tap on its entity.
  virtual bool AllowSelectOnClick(const PointerData& /*pointer*/) const { return true; }
  // Called when a click on the object didn't count.
  virtual void HandleIgnoredClick() {}
  // Begins a drag. Returns false if the object can't be dragged now.
  virtual bool StartDrag(const PointerData& pointer) = 0;
  virtual void UpdateDrag(const PointerData& pointer) = 0;
  virtual void StopDrag(const PointerData& pointer) = 0;
};

// Says what clicks and drags do to a thing on the board or in the HUD. Belongs on or above that thing.
class ClickAndDragInputHandler final : public Component {
 public:
  // If true, PlaymatPhysicsInput ignores clicks and drags on this object and those below it.
  bool IsBlocker = false;
  // Raised when a click has chosen nothing, with the entity of the clicked view.
  SceneEvent<EntityID> OnClick;

  RECORD(ClickAndDragInputHandler);
};

// Handles clicks and drags on the views below it. A click on a view chooses the view's entity. A drag is passed on to
// an object that can be dragged. This component belongs at the top of the board and of the HUD, and around the entities
// in a prompt. It can also be on a control. Then pressing Return while the control is selected counts like a click.
//
// If the open question doesn't offer the clicked entity, the views around it are tried. So a click on a piece can
// choose the piece's clearing.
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

// Goes through the views from `object` upwards, and taps the first entity that the open question accepts. Returns false
// if it accepts none of them.
bool TapViewsAbove(SceneObject* object);

}  // namespace client::match
