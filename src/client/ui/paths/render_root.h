#pragma once

#include <vector>

#include "client/ui/moves/path_animator.h"

// Moves that are drawn as an animation. The template's animator moves a render root, or the members of its modules;
// the modules fit that to the move at hand, and say where the unit is.

namespace client::ui {

class MirrelRenderRoot;

struct VisibilityConfiguration {
  bool Show = true;
  GlobalTransform Transform;
  // Whether pointers hit it, or pass through.
  bool TakesPointers = true;
};

// On a render root's object or below it.
class MirrelRootModule : public Component {
 public:
  // The lower runs first.
  int executionOrder;

  // `config` comes as the destination, or as earlier modules left it, and says in the end where the unit is.
  virtual void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) = 0;

  RECORD(MirrelRootModule);

 protected:
  explicit MirrelRootModule(int order) : executionOrder(order) {}
};

// The object that an animation moves, from where it stands at first to `animationEndPoint` in the space of the path.
class MirrelStaticPath final : public Component {
 public:
  vec3 animationEndPoint{0};

  RECORD(MirrelStaticPath);
};

class MirrelRenderRoot final : public Component {
 public:
  // The root goes where this is before the modules run.
  Ref<MirrelStaticPath> staticPath;
  // The unit at the start of the move.
  VisibilityConfiguration InitialConfig;

  void UpdateConfig(VisibilityConfiguration& config);

  RECORD(MirrelRenderRoot);

 private:
  void onAwake() override;

  std::vector<Ref<MirrelRootModule>> modules;
};

// Plays the first render root below it. The clip calls "Event_Unblock", if the sequence may go on early, and
// "Event_Complete"; where no clip does, the move is over at once.
class MirrelRenderAnimator : public PathAnimator {
 public:
  // Else the unit hangs under the render root.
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
