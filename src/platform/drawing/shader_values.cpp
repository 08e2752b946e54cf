/*
 * Keeps one set of shader values and one fog for the whole program, and computes how strongly fog
 * covers something.
 */
#include "platform/drawing/shader_values.h"

#include <algorithm>
#include <cmath>

namespace platform {

ShaderValues& GlobalShaderValues() {
  static ShaderValues values;
  return values;
}

float Fog::At(float distance) const {
  if (!on) return 0;
  switch (mode) {
    case FogMode::Linear:
      // From 10 to 30, a distance of 15 gives 0.25. The minimum of 0.001 prevents a division by
      // zero.
      return std::clamp((distance - startDistance) / std::max(endDistance - startDistance, 0.001f), 0.0f, 1.0f);
    case FogMode::Exponential:
      return 1 - std::exp(-density * distance);
    case FogMode::ExponentialSquared:
      return 1 - std::exp(-density * distance * density * distance);
  }
  return 0;
}

Fog& SceneFog() {
  static Fog fog;
  return fog;
}

}  // namespace platform
