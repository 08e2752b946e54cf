/*
 * Moves a unit's guide along waypoints between two views. Each WaypointPath registers itself when
 * it starts. Configure() then fetches the points for a move and measures them, and UpdateConfig()
 * turns pathPosition into a place between two of them. Without a connecting path there are fewer
 * than two points, and the guide is left alone.
 */
#include "client/match/moves/waypoint_paths.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "client/ui/moves/spaces.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace client::match {
namespace {

// Returns whether `end` is this view, or another view of the same entity.
bool isAt(const Ref<EntityView>& end, const EntityView& view) {
  // Two views without an entity both have null data, and must not count as the same place for that
  // reason.
  return end && (end.Get() == &view || (view.Data() && end->Data() == view.Data()));
}

}  // namespace

void WaypointPath::onStart() { Finder::FindOrThrow<WaypointPathProvider>().Register(*this); }

std::vector<Ref<SceneObject>> WaypointPathProvider::GetPathForContext(const EntityView* start,
                                                                      const EntityView* end) const {
  for (const Ref<WaypointPath>& path : paths) {
    if (!path || !start || !end) continue;
    if (isAt(path->StartPoint, *start) && isAt(path->EndPoint, *end)) return path->waypoints;
    // The same path serves the way back: waypoints p, q, r come out as r, q, p. If several paths
    // fit, the first one registered wins.
    if (isAt(path->StartPoint, *end) && isAt(path->EndPoint, *start))
      return {path->waypoints.rbegin(), path->waypoints.rend()};
  }
  return {};
}

void WaypointRootModule::Configure(const MoveContext& context) {
  points = Finder::FindOrThrow<WaypointPathProvider>().GetPathForContext(context.start.Get(), context.dest.Get());
  // Must come before the measuring, which dereferences each point and needs one distance per
  // point.
  std::erase(points, nullptr);
  distances = {0};
  for (std::size_t i = 1; i < points.size(); ++i)
    distances.push_back(distances.back() +
                        glm::distance(TransformOf(*points[i - 1]).Position(), TransformOf(*points[i]).Position()));
}

void WaypointRootModule::UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration&) {
  if (points.size() < 2) return;
  const float wanted = pathPosition * distances.back();
  // Leaving out the first and last distance keeps `to` between 1 and the last index. With
  // distances 0, 3, 7 and pathPosition 0.5, `wanted` is 3.5 and `to` is 2, so the place is (3.5 -
  // 3) / 4 = 0.125 of the second stretch.
  const std::size_t to = std::upper_bound(distances.begin() + 1, distances.end() - 1, wanted) - distances.begin();
  if (!points[to - 1] || !points[to]) return;
  const float length = distances[to] - distances[to - 1];
  const vec3 position = Lerp(TransformOf(*points[to - 1]).Position(), TransformOf(*points[to]).Position(),
                             length > 0 ? (wanted - distances[to - 1]) / length : 1);
  TransformOf(root).SetPosition(AsSeenFrom({position}, *points[to], root.Object()).position);
}

DESCRIBE_RECORD(WaypointPath, void, MEMBER(StartPoint, "startPoint"), MEMBER(EndPoint, "endPoint"),
                MEMBER(waypoints, "waypoints"))
DESCRIBE_RECORD(WaypointPathProvider, void)
DESCRIBE_RECORD(WaypointRootModule, MirrelRootModule, MEMBER(pathPosition, "pathPosition"))

}  // namespace client::match
