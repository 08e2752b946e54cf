#pragma once

#include "foundation/util/enum_names.h"
#include "platform/platform.h"

namespace platform {

// How something goes from one place to the next: evenly, slower at the beginning (In) or at the end (Out), with a swing
// past its goal (OutBack), or all at once when the time is over (Step).
VORN_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, OutBack, Step);

// Returns which part of the way is done: 0 at the beginning, and 1 at the end. `time` is the part of the duration that
// has passed, also from 0 to 1.
float Eased(Ease ease, float time);

}  // namespace platform
