/*
 * Finds the position nearest to a point by sampling the path evenly, then more densely around the
 * best sample.
 */
#include "framework/ui/paths/nearest.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>

namespace framework::ui {

vec3 PlaceOnPath(PathMirrel& path, float pos) {
  return path.WorldPoseAt(pos >= 0 ? pos : path.loop ? pos + 1 : 0).position;
}

float NearestOnPath(PathMirrel& path, vec3 place, int samples, int refined) {
  float nearest = 0;
  float least = std::numeric_limits<float>::max();
  const auto consider = [&](float pos) {
    const float distance = glm::distance(PlaceOnPath(path, pos), place);
    // Written as a negation so that a NaN distance is rejected too.
    if (!(distance < least)) return;
    least = distance;
    nearest = pos;
  };
  const float step = 1 / static_cast<float>(std::max(samples, 1));
  for (int i = 0; i < samples; ++i) consider(step * static_cast<float>(i));
  // With 100 samples this starts 0.01 before the best one, which can be below 0 on a loop.
  const float from = nearest - step;
  for (int i = 0; i < 2 * refined; ++i) consider(from + step * static_cast<float>(i) / static_cast<float>(refined));
  return nearest;
}

}  // namespace framework::ui
