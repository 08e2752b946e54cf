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

// The service that knows all WaypointPaths.
class WaypointPathProvider final : public Component {
 public:
  void Register(WaypointPath& path) { paths.emplace_back(&path); }
  // Returns the waypoints from `start` to `end`, or an empty list if no path connects them.
  std::vector<Ref<SceneObject>> GetPathForContext(const EntityView* start, const EntityView* end) const;

  RECORD(WaypointPathProvider);

 private:
  std::vector<Ref<WaypointPath>> paths;
};

// If a WaypointPath connects the move's start and destination, moves the unit's guide, the MirrelRenderRoot, along it.
class WaypointRootModule final : public MirrelRootModule, public IConfigurableRootModule {
 public:
  WaypointRootModule() : MirrelRootModule(0) {}
  // How far the MirrelRenderRoot has come on the path, from 0 to 1. The path's animation changes it.
  float pathPosition = 0;

  void Configure(const MoveContext& context) override;
  void UpdateConfig(MirrelRenderRoot& root, VisibilityConfiguration& config) override;

  RECORD(WaypointRootModule);

 private:
  std::vector<Ref<SceneObject>> points;
  std::vector<float> distances;  // from the first point
};

}  // namespace client::match
