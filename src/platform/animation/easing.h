#pragma once

#include "foundation/util/enum_names.h"
#include "platform/platform.h"

namespace platform {

// How something goes from one place to the next: evenly, slower at the beginning (In) or at the end (Out), with a swing
// past its goal (OutBack), or all at once when the time is over (Step).
VORN_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, OutBack, Step);

// How much of the way is behind it when a part `time` of the time is over; both are 0 at the beginning and 1 at the
// end.
float Eased(Ease ease, float time);

}  // namespace platform
