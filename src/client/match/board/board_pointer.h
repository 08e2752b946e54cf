#pragma once

#include <set>
#include <vector>

#include "client/match/match.h"
#include "client/ui/input/press.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "platform/ui/event_data.h"
#include "platform/ui/live.h"

namespace client::ui {
class UnitView;
}

namespace client::match {

// Handles presses on the board. The handlers are called by ascending priority, until one returns true.
class IQuibInputHandler {
 public:
  virtual ~IQuibInputHandler() = default;
  virtual int Priority() const { return 0; }
  // `piece` is the piece under the press, or nullptr.
  virtual bool HandlePress(UnitView* piece) = 0;
  // Called when a press on the board ends, whichever handler took it.
  virtual void HandleUp() {}

 private:
  const Listed<IQuibInputHandler> listed{*this};
};

// Handles turns of the wheel over the board. The handlers are called until one returns true.
class IQuibScrollHandler {
 public:
  virtual ~IQuibScrollHandler() = default;
  virtual bool HandleScroll(float notches, vec2 position) = 0;

 private:
  const Listed<IQuibScrollHandler> listed{*this};
};

// While BlocksHover() of any handler returns true, no tooltip or enlarged card opens by itself where the pointer rests.
class IQuibHoverHandler {
 public:
  virtual ~IQuibHoverHandler() = default;
  virtual bool BlocksHover() const = 0;

 private:
  const Listed<IQuibHoverHandler> listed{*this};
};
bool HoverBlocked();

// Returns the topmost object at a point of the screen, or nullptr if it isn't part of the board.
SceneObject* BoardObjectAt(vec2 position);

// The service that calls the handlers for presses and the wheel on the board. Clicks and drags are delivered by the
// event system to PlaymatPhysicsInput (../input/playmat_input.h), which asks this service whether they count.
class QuibClickAndDrag final : public Component {
 public:
  // If true, pieces and cards ignore clicks and drags, and the board ignores presses and the wheel.
  bool disableSelections = false;

  // Clicks on these entities raise OnClicked, whether or not the open question offers them.
  void EnableClick(const std::vector<EntityID>& entities) { clickable.insert(entities.begin(), entities.end()); }
  void DisableClick() { clickable.clear(); }
  Event<EntityID> OnClicked;
  // Raises OnClicked if `clicked`, the object under the pointer, belongs to the view of an entity from EnableClick().
  void HandleClick(const SceneObject& clicked) const;

  // The views of these entities can be dragged.
  void EnableClickAndDrag(const std::vector<EntityID>& entities) { draggable.insert(entities.begin(), entities.end()); }
  void DisableClickAndDrag() { draggable.clear(); }
  bool CanDrag(EntityID entity) const { return draggable.contains(entity); }

  RECORD(QuibClickAndDrag);

 private:
  void onUpdate() override;
  void followPress();
  void scroll() const;

  std::set<EntityID> clickable, draggable;
  PressPtr lastPress;
};

}  // namespace client::match
