/*
 * Lays out the children of an object along a path. Generate() can be repeated after a change,
 * because it moves existing children, instantiates only missing ones and destroys the surplus.
 */
#include "framework/ui/paths/distribute_on_path.h"

#include <cmath>

#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/scene/transform.h"

namespace framework::ui {

void DistributeOnPath::Generate() {
  if (!path || path->waypoints.empty()) return;
  SceneObject& row = Object();
  for (int i = 0; i < count; ++i) {
    // Here i equals the number of children only once all existing ones are used.
    if (i == std::ssize(row.Children())) TransformOf(target->Instantiate(&row)).SetLocalScale(vec3(1));
    // Four copies from 0 to 1 get the positions 0, 0.25, 0.5 and 0.75.
    const float done = static_cast<float>(i) / static_cast<float>(count);
    const PathPose pose = path->PoseAt(std::lerp(startingFrom, endTo, done));
    Transform& placed = TransformOf(*row.Children()[i]);
    placed.SetPosition(TransformOf(*path).PointToWorld(pose.position));
    placed.SetRotation(TransformOf(row).Rotation() * pose.rotation);
  }
  while (std::ssize(row.Children()) > std::max(count, 0)) row.Children().back()->DestroyNow();
}

DESCRIBE_RECORD(DistributeOnPath, void, MEMBER(target, "target"), MEMBER(count, "count"),
                MEMBER(startingFrom, "startingFrom"), MEMBER(endTo, "endTo"), MEMBER(path, "path"),
                OPERATION(Generate, "Generate"))

}  // namespace framework::ui
