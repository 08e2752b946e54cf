#include "platform/drawing/shader_values.h"

namespace platform {

ShaderValues& GlobalShaderValues() {
  static ShaderValues values;
  return values;
}

Fog& SceneFog() {
  static Fog fog;
  return fog;
}

}  // namespace platform
