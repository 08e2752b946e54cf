#pragma once

#include <string_view>

#include "platform/geometry.h"

namespace platform {

// The size that a PNG or JPEG file says it has, without unpacking a pixel. Throws std::runtime_error for any other.
vec2 ClaimedSize(std::string_view file);

}  // namespace platform
