#pragma once

#include <string>

#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "platform/geometry.h"

namespace platform {

// Named values that change how things are drawn. A single number is stored in x. An Image uses:
//
//   "_Shade"          how light its picture is: 1 leaves it as it is
//   "_UVX", "_UVY"    which part of a sheet of pictures shows, as fractions of the sheet from its lower left corner
//   "_Dissolver"      how much of its picture has crumbled away, from 0 to 1
using ShaderValues = OrderedMap<std::string, vec4>;

// Returns the values that are common to all drawables. Each drawable decides which of these values it uses.
ShaderValues& GlobalShaderValues();

VORN_ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3);
struct Fog {
  bool on = false;
  Color color{0.5f, 0.5f, 0.5f};
  FogMode mode = FogMode::Linear;
  float startDistance = 0;
  float endDistance = 300;
  float density = 0.01f;

  // Returns how much of something at this distance is hidden, from 0 to 1.
  float At(float distance) const;
  friend bool operator==(const Fog&, const Fog&) = default;
};
// Returns the fog of the main scene. The renderer doesn't draw this fog. The scene needs a component that does.
Fog& SceneFog();

}  // namespace platform
