#pragma once

#include "platform/platform.h"

namespace platform {

// Whether there is any that has letters.
bool HasFonts();

}  // namespace platform
