/*
 * Picks the path and the stagger of a move by trying keys from the most specific to the least, and
 * writes the match into the MoveContext. Each key passes through keyFor() first, where a
 * contextual group can swap it for another.
 */
#include "client/ui/moves/path_provider.h"

#include "client/ui/views/view_manager.h"

namespace client::ui {
namespace {

void takePath(MoveContext& context, const UnitPath& path) {
  context.Path = path.path;
  // A fixed stagger becomes a range with equal ends: 0.2 gives {0.2, 0.2}.
  context.stagger =
      path.useRandomStagger ? Stagger{path.minStagger, path.maxStagger} : Stagger{path.stagger, path.stagger};
}

}  // namespace

void UnitPathGroup::AddPathToContext(MoveContext& context) {
  const std::string& sequence = context.sequenceName;
  const std::string destination = context.dest ? context.dest->destinationID : "";
  const std::string both = sequence + destination;
  for (const std::string& tried : {both + suffix, both, sequence + suffix, sequence, destination}) {
    const std::string key = keyFor(tried);
    // A matching entry ends the search even if its `path` isn't set; the default path is then not
    // tried.
    for (auto path = paths.rbegin(); path != paths.rend(); ++path)
      if (path->sequenceName + path->destinationID == key) return takePath(context, *path);
  }
  if (defaultPath.path) return takePath(context, defaultPath);
  // The comparison keeps the view manager's own group from passing the move back to the view
  // manager.
  if (const ViewManager& views = ViewManager::Get(); views.pathGroup.Get() != this) views.AddPathToContext(context);
}

// A replacement isn't replaced again: with A to B and B to C, the key A becomes B.
std::string ContextualUnitPathGroup::keyFor(std::string key) const {
  for (const Ref<UnitPathGroupOverride>& group : overrides)
    if (group)
      for (const PathKeyOverride& each : group->keysToOverride)
        if (each.defaultKey == key) return each.overrideKey;
  return key;
}

DESCRIBE_RECORD(UnitPath, void, MEMBER(sequenceName, "sequenceName"), MEMBER(destinationID, "destinationID"),
                MEMBER(path, "path"), MEMBER(stagger, "stagger"), MEMBER(useRandomStagger, "useRandomStagger"),
                MEMBER(minStagger, "minStagger"), MEMBER(maxStagger, "maxStagger"))
DESCRIBE_RECORD(UnitPathGroup, void, MEMBER(defaultPath, "defaultPath"), MEMBER(paths, "paths"),
                MEMBER(suffix, "suffix"))
DESCRIBE_RECORD(PathKeyOverride, void, MEMBER(defaultKey, "defaultKey"), MEMBER(overrideKey, "overrideKey"))
DESCRIBE_RECORD(UnitPathGroupOverride, void, MEMBER(keysToOverride, "keysToOverride"))
DESCRIBE_RECORD(ContextualUnitPathGroup, UnitPathGroup, MEMBER(overrides, "overrides"))

}  // namespace client::ui
