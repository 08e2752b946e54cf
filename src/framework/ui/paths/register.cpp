/*
 * Registers the path components that objects can have. PathMirrelMesh is left out because it is
 * abstract; its two subclasses are registered instead.
 */
#include "framework/ui/paths/distribute_on_path.h"
#include "framework/ui/paths/path_follower.h"
#include "framework/ui/paths/path_joint.h"
#include "framework/ui/paths/path_mesh.h"
#include "platform/scene/components.h"

namespace framework::ui {

void RegisterPaths() {
  components::Register<PathMirrelAnimator, PathMirrelFollower, PathMirrelJoint, DistributeOnPath>();
  components::Register<PathMirrelRoad, PathMirrelTorus>();
}

}  // namespace framework::ui
