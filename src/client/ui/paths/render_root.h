#pragma once

#include <vector>

#include "client/ui/moves/path_animator.h"

// Moves whose motion comes from an animation clip. The clip doesn't move the unit itself, because it doesn't know where
// the move begins and ends. Instead, it moves a helper object: a MirrelRenderRoot, or a MirrelStaticPath that the
// MirrelRenderRoot follows. Components derived from MirrelRootModule then adapt this motion to the move, and decide
// where the unit is. The clip can also change the members of these components.

namespace client::ui {

class MirrelRenderRoot;

struct VisibilityConfiguration {
  bool Show = true;
  GlobalTransform Transform;
  // Whether pointers hit the object, or pass through it.
  bool TakesPointers = true;
};

// Adapts the motion of a MirrelRenderRoot to the current move of a unit. For example, the animation clip always moves
// the root over the same distance, and a module can stretch this to the distance of the move. Belongs on the root's
// object or below it.
class MirrelRootModule : public Component {
 public:
  // Modules with a lower value run first.
  int executionOrder;

  // Can change `config`, which says where the unit is put. For the first module, `config.Transform` is the destination
  // of the move.
  virtual void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) = 0;

  RECORD(MirrelRootModule);

 protected:
  explicit MirrelRootModule(int order) : executionOrder(order) {}
};

// An object that an animation clip moves and a MirrelRenderRoot follows. A StretchCurveRootModule has to know where
// this motion ends: at `animationEndPoint`, in the space of the PathAnimator.
class MirrelStaticPath final : public Component {
 public:
  vec3 animationEndPoint{0};

  RECORD(MirrelStaticPath);
};

class MirrelRenderRoot final : public Component {
 public:
  // If this is set, the MirrelRenderRoot follows this object: it is moved there each time before its modules run.
  Ref<MirrelStaticPath> staticPath;
  // The unit's place at the start of the move.
  VisibilityConfiguration InitialConfig;

  void UpdateConfig(VisibilityConfiguration& config);

  RECORD(MirrelRenderRoot);

 private:
  void onAwake() override;

  std::vector<Ref<MirrelRootModule>> modules;
};

// Moves a unit with the help of an animation clip. The clip animates a MirrelRenderRoot, which is on this component's
// object or below it, and the root's modules place the unit.
//
// The clip must call "Event_Complete" at its end. It may call "Event_Unblock" earlier, so that the code that waits for
// the move can continue. If no clip is going to call "Event_Complete", the move ends at once.
class MirrelRenderAnimator : public PathAnimator {
 public:
  // Which object is the unit's parent during the move. If this is false, it is the MirrelRenderRoot. Otherwise, it is
  // usually the unit's parent at the destination: see stage().
  bool parentToDestination = true;

  void Play() override;
  void Event_Unblock() { unblock(); }
  void Event_Complete();

  RECORD(MirrelRenderAnimator);

 private:
  void initWithContext() override;
  void place();

  Ref<MirrelRenderRoot> root;
  Subscription frames;
};

}  // namespace client::ui
