#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/paths/render_root.h"

namespace client::match {

// A way between two views, such as the road from one clearing to the next. It serves both directions.
class WaypointPath final : public Component {
 public:
  Ref<EntityView> StartPoint;
  Ref<EntityView> EndPoint;
  std::vector<Ref<SceneObject>> waypoints;

  RECORD(WaypointPath);

 private:
  void onStart() override;
};

// The service that knows the ways that have started.
class WaypointPathProvider final : public Component {
 public:
  void Register(WaypointPath& path) { paths.emplace_back(&path); }
  // From start to end; empty where no way joins them.
  std::vector<Ref<SceneObject>> GetPathForContext(const EntityView* start, const EntityView* end) const;

  RECORD(WaypointPathProvider);

 private:
  std::vector<Ref<WaypointPath>> paths;
};

// Puts the root on the way between the move's containers. Without one it does nothing.
class WaypointRootModule final : public MirrelRootModule, public IConfigurableRootModule {
 public:
  WaypointRootModule() : MirrelRootModule(0) {}
  // The part of the way's length that is behind: for the path's animation to move.
  float pathPosition = 0;

  void Configure(const MoveContext& context) override;
  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;

  RECORD(WaypointRootModule);

 private:
  std::vector<Ref<SceneObject>> points;
  std::vector<float> distances;  // from the first point
};

}  // namespace client::match
