#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"

namespace framework::ui {

// Returns the point of the path at `pos`, in world coordinates. On a loop, a position below 0 counts from the end.
vec3 PlaceOnPath(PathMirrel& path, float pos);

// Returns the position on the path that is nearest to `place`, a point in the world. Compares `samples` positions, then
// `refined` more on each side of the nearest one. Of equally near ones, the first is returned.
float NearestOnPath(PathMirrel& path, vec3 place, int samples, int refined = 0);

}  // namespace framework::ui
