#pragma once

#include <functional>

#include "client/ui/moves/move_context.h"

namespace client::ui {

// Describes the flight of one UnitView, for Fly().
struct Flight {
  // The destination. `place` is relative to `parent`.
  Ref<SceneObject> parent;
  LocalTransform place;
  // The object where the flight begins. If it isn't set, the flight begins where the unit is.
  Ref<SceneObject> from;

  // Each is called exactly once, even if the path, the unit or the destination is destroyed. This may happen within
  // Fly().
  std::function<void()> onUnblock;   // called when the code that waits for the move may continue
  std::function<void()> onComplete;  // called after `onUnblock`, when the flight has ended
};

// Moves a unit along the move's path. To do this, creates a PathAnimator, which destroys itself at the end, so the
// caller can ignore the result. It places the unit through UnitView::Request(), on the layer `context.MoveLayer`. If
// there is no path or no destination, the flight is over at once, and nullptr is returned.
class PathAnimator* Fly(const MoveContext& context, UnitView& unit, Flight flight);

// A component in a path's template. Its Configure() is called with the move before the flight begins.
class IConfigurableRootModule {
 public:
  virtual ~IConfigurableRootModule() = default;
  virtual void Configure(const MoveContext& context) = 0;
};

// Moves one UnitView to its place. Belongs on the top object of a template for `MoveContext::Path`.
class PathAnimator : public Component {
 public:
  // If this is true, the unit flies on a canvas over the screen, the `flightLayer` of the ViewManager. It is then drawn
  // above the board and the panels, isn't clipped, and its position is in the coordinates of that canvas. If this is
  // false, the unit flies in the space of its destination.
  bool overScreen = false;

  // Returns the moved unit, or nullptr before the flight and after the unit was destroyed.
  UnitView* Unit() const { return unit.Get(); }

  virtual void Play() = 0;

  RECORD(PathAnimator);

 protected:
  // Prepares the path, before Play(). The functions below can already be used.
  virtual void initWithContext() = 0;

  // The object that is usually the unit's parent during the flight. If it is on a canvas over the screen, origin(),
  // destination() and show() use the coordinates of that canvas. Otherwise, they use those of the world.
  SceneObject& stage() const { return *stageObject; }
  const GlobalTransform& origin() const { return start; }
  // Where the destination is now.
  GlobalTransform destination() const;
  void show(const GlobalTransform& place, SceneObject& under, bool visible = true);

  // Ends the flight if the unit was despawned or the destination was destroyed. Returns whether the flight has ended.
  bool abandoned();
  void unblock();
  // Ends the flight, if there is one, and destroys its path. Also calls unblock(), in case that hasn't happened yet.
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
