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

// Hears of presses on the board. They are offered by ascending priority, until one takes it.
class IQuibInputHandler {
 public:
  virtual ~IQuibInputHandler() = default;
  virtual int Priority() const { return 0; }
  // With the piece under the press, or none.
  virtual bool HandlePress(UnitView* piece) = 0;
  // Of each press, whoever took it.
  virtual void HandleUp() {}

 private:
  const Listed<IQuibInputHandler> listed{*this};
};

// Gets the turns of the wheel over the board, in notches, until one takes them.
class IQuibScrollHandler {
 public:
  virtual ~IQuibScrollHandler() = default;
  virtual bool HandleScroll(float notches, vec2 position) = 0;

 private:
  const Listed<IQuibScrollHandler> listed{*this};
};

// While one blocks it, nothing opens by itself beside what the pointer rests on.
class IQuibHoverHandler {
 public:
  virtual ~IQuibHoverHandler() = default;
  virtual bool BlocksHover() const = 0;

 private:
  const Listed<IQuibHoverHandler> listed{*this};
};
bool HoverBlocked();

// The topmost object under a point, if it belongs to the board.
SceneObject* BoardObjectAt(vec2 position);

// The service that tells whom it concerns what the pointer does on the board. Clicks and drags are delivered by the
// event system (../input/playmat_input.h), which asks here whether they count.
class QuibClickAndDrag final : public Component {
 public:
  // The board takes nothing any more.
  bool disableSelections = false;

  // Clicks on these are told, whatever the open question makes of them.
  void EnableClick(const std::vector<EntityID>& entities) { clickable.insert(entities.begin(), entities.end()); }
  void DisableClick() { clickable.clear(); }
  Event<EntityID> OnClicked;
  // With what lies under the pointer.
  void HandleClick(const SceneObject& clicked) const;

  // The views of these can be dragged.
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
