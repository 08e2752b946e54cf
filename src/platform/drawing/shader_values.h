#pragma once

#include <string>

#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "platform/geometry.h"

namespace platform {

// Named values by which things are drawn, a single number as x. An Image knows
//
//   "_Shade"          how light its picture is: 1 leaves it as it is
//   "_UVX", "_UVY"    which part of a sheet of pictures shows, as fractions of the sheet from its lower left corner
//   "_Dissolver"      how much of its picture has crumbled away, from 0 to 1
using ShaderValues = OrderedMap<std::string, vec4>;

// Those for everything that is drawn, for whatever goes by them.
ShaderValues& GlobalShaderValues();

VORN_ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3);
struct Fog {
  bool on = false;
  Color color{0.5f, 0.5f, 0.5f};
  FogMode mode = FogMode::Linear;
  float startDistance = 0;
  float endDistance = 300;
  float density = 0.01f;

  // How much of what is so far away is hidden, from 0 to 1.
  float At(float distance) const;
  friend bool operator==(const Fog&, const Fog&) = default;
};
// The main scene's: for what lies on the ground of the world to be drawn in.
Fog& SceneFog();

}  // namespace platform
