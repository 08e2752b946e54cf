#pragma once

#include <string>

#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "platform/geometry.h"

namespace platform {

// What a shader would take, by its own names: "_Color" as red, green, blue and opacity, a single number as x. These
// values and the fog can be set and read back; nothing is drawn by them.
using ShaderValues = OrderedMap<std::string, vec4>;

// Those for everything that is drawn.
ShaderValues& GlobalShaderValues();

VORN_ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3);
struct Fog {
  bool on = false;
  Color color{0.5f, 0.5f, 0.5f};
  FogMode mode = FogMode::Linear;
  float startDistance = 0;
  float endDistance = 300;
  float density = 0.01f;
};
Fog& SceneFog();

}  // namespace platform
