#pragma once

#include <string_view>

#include "platform/geometry.h"

namespace platform {

// Returns the size that a PNG or JPEG file says it has, without decoding its pixels. Throws std::runtime_error for
// other files, and for rare kinds of JPEG.
vec2 ClaimedSize(std::string_view file);

}  // namespace platform
