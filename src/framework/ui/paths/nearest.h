#pragma once

#include "client/ui/paths/path_mirrel.h"
#include "framework/ui/ui.h"

namespace framework::ui {

// In the world. A position below 0 counts from the end of a loop.
vec3 PlaceOnPath(PathMirrel& path, float pos);

// The position of the path that is nearest to a place in the world: the first of the nearest among so many samples and,
// where it is to be refined, among so many more on each side of that.
float NearestOnPath(PathMirrel& path, vec3 place, int samples, int refined = 0);

}  // namespace framework::ui
