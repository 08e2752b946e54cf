#pragma once

#include <functional>

#include "client/ui/moves/move_context.h"

namespace client::ui {

// One unit's way, for Fly().
struct Flight {
  // The end: a place under an object.
  Ref<SceneObject> parent;
  LocalTransform place;
  // The beginning; without it, where the unit is.
  Ref<SceneObject> from;

  // Each is called once, whatever happens to path, unit or destination; maybe inside Fly().
  std::function<void()> onUnblock;   // whoever waits for the move may go on
  std::function<void()> onComplete;  // after that: the unit has been let go
};

// Sends a unit along a copy of the move's path, with a request on the move's layer that ends on arrival. The flight
// needs nobody to hold it. Without a path it is over at once, and the answer is none.
class PathAnimator* Fly(const MoveContext& context, UnitView& unit, Flight flight);

// A component in a path's template that wants to know the move, before the path plays.
class IConfigurableRootModule {
 public:
  virtual ~IConfigurableRootModule() = default;
  virtual void Configure(const MoveContext& context) = 0;
};

// At the top of a path's template: takes one unit to its place.
class PathAnimator : public Component {
 public:
  // The unit flies on the view manager's flight layer: above the board and the panels, uncut, and in the units of that
  // canvas, whichever of them it comes from or goes to. Otherwise it stays in the space of its destination.
  bool overScreen = false;

  // None before it plays, and once the unit is gone.
  UnitView* Unit() const { return unit.Get(); }

  virtual void Play() = 0;

  RECORD(PathAnimator);

 protected:
  // Everything below is known; Play() comes next.
  virtual void initWithContext() = 0;

  // Under which the unit hangs on its way. The next three are in its space.
  SceneObject& stage() const { return *stageObject; }
  const GlobalTransform& origin() const { return start; }
  // Where the destination is now.
  GlobalTransform destination() const;
  void show(const GlobalTransform& place, SceneObject& under, bool visible = true);

  // Ends the flight if its unit was despawned or its destination is gone. Answers whether it has ended.
  bool abandoned();
  void unblock();
  // Unblocks, if that is still to do. A flight's path is destroyed with it.
  void complete();

  void onDestroy() override { complete(); }

 private:
  friend PathAnimator* Fly(const MoveContext&, UnitView&, Flight);

  Ref<UnitView> unit;
  UnitPositionPtr request;
  Flight flight;
  Ref<SceneObject> stageObject;
  GlobalTransform start;
};

}  // namespace client::ui
